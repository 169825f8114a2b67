/*
 * Times a session's codec on item lists of different sizes, one frame per iteration. Both
 * benchmarks start from a pair of codecs that have completed the handshake request, and return to
 * copies of that state after 100 frames. The copying is timed too, but is spread over these
 * frames.
 */
#include "network/session_receiver.h"
#include "protocol/MsgItems.pb.h"

#include <benchmark/benchmark.h>

namespace quintfell {

namespace {

constexpr int FRAMES = 100;

MsgItems::ItemList listOf(int items) {
    MsgItems::ItemList list;
    for (int id = 0; id < items; ++id) {
        MsgItems::Item* item = list.add_changed();
        item->set_id(id);
        item->set_type(id % 40);
        item->set_num1(id * 1000);
        item->set_name("cat");
    }
    return list;
}

// Both ends of a session that has just begun.
struct Ends {
    // The order of the members matters: both codecs need the identity, and the server is built
    // from the client's request.
    ServerIdentity identity{RsaKey::generate(), 1};
    SessionCodec client{identity};
    SessionCodec server{identity, client.buildHandshakeRequest()};
};

void encodeFrame(benchmark::State& state) {
    const MsgItems::ItemList list = listOf(static_cast<int>(state.range(0)));
    const Ends ends;
    SessionCodec server = ends.server;
    std::size_t size = 0;
    for (int made = 0; [[maybe_unused]] auto _ : state) {
        // True for the first frame and then for every hundredth.
        if (made++ % FRAMES == 0)
            server = ends.server; // as if the client had confirmed all frames
        size = server.encode(list).size();
    }
    state.counters["bytes"] = static_cast<double>(size);
    state.SetItemsProcessed(state.iterations());
}

void decodeFrame(benchmark::State& state) {
    const MsgItems::ItemList list = listOf(static_cast<int>(state.range(0)));
    Ends ends;
    for (int i = 0; i < FRAMES; ++i)
        ends.server.push(list);
    const SessionCodec::Bytes frames = ends.server.queued();

    SessionCodec client = ends.client;
    SessionReceiver receiver(client);
    ByteQueue input;
    for ([[maybe_unused]] auto _ : state) {
        if (input.size() == 0) {
            // The frames were encoded from the start of a session, so the client must return there
            // before it gets the same bytes again. It is assigned in place, because the receiver
            // was built on this object.
            client = ends.client;
            input.append(frames);
        }
        benchmark::DoNotOptimize(receiver.receive(input));
    }
    // The average size of a frame, while encodeFrame reports the size of its last one.
    state.counters["bytes"] = static_cast<double>(frames.size()) / FRAMES;
    state.SetItemsProcessed(state.iterations());
}

// A message with 2 items makes a frame of about 100 bytes, and one with 400 items about 10 KB.
BENCHMARK(encodeFrame)->Arg(2)->Arg(400);
BENCHMARK(decodeFrame)->Arg(2)->Arg(400);

} // namespace

} // namespace quintfell
