// Reads the pack index of a full game, from the bytes of its file to handles that can be used. For comparison, another
// library only parses the same data as JSON.

#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"
#include "resources/res_index.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

namespace quintfell {

namespace {

constexpr int PACKS = 400;
constexpr int RESOURCES = 5000;

// Spreads the resources evenly: index 400 is in pack 0 again.
Value inPack(int index) {
    return ValueMap{{"common", Value::List{index % PACKS}}};
}

// Three quarters of the resources are pictures on a page. One half of the others have data of their own, the other half
// are descriptions.
Value makeIndex() {
    // Packs and pages come first, one page for each pack, and the other 4600 names follow. This
    // makes 975 entries with data and 4025 descriptions.
    Value::List packs;
    std::vector<ValueMap::Entry> data;
    std::vector<ValueMap::Entry> descriptions;
    for (int i = 0; i < PACKS; ++i) {
        packs.push_back(ValueMap{{"name", concat("pack_", i)},
                                 {"format", "atlas"},
                                 {"filePath", concat("packs/pack_", i, ".png")},
                                 {"maxRevision", concat("5f3a9c", i)},
                                 {"unload", "deny"},
                                 {"preload", i % 4 == 0},
                                 {"autoDisposed", true},
                                 {"fileSize", 100'000 + i},
                                 {"tags", Value::List()},
                                 {"size", ValueMap{{"width", 1024}, {"height", 1024}}}});
        data.emplace_back(concat("ui_page_", i), inPack(i));
    }
    for (int i = PACKS; i < RESOURCES; ++i) {
        const std::string name = concat("ui_window_element_", i);
        const Value frame = ValueMap{{"frameX", i % 1000},
                                     {"frameY", i % 900},
                                     {"frameWidth", 60},
                                     {"frameHeight", 40.5},
                                     {"boundX", 0},
                                     {"boundY", 0},
                                     {"boundWidth", 64},
                                     {"boundHeight", 44},
                                     {"dx", 2},
                                     {"dy", 2}};
        // Points to one of the pages added above, so element 402 is on ui_page_2.
        const Value picture = ValueMap{{"atlas", concat("ui_page_", i % PACKS)}, {"frames", Value::List{frame}}};
        const Value settings = ValueMap{{"type", "ui/button"}, {"x", i}, {"y", 5}, {"text", concat("texts_", i)}};
        // Of eight neighbors, one has data, one is a button and six are pictures: 400 goes to the
        // data, 401 becomes a button, and 402 to 407 become pictures.
        if (i % 8 == 0)
            data.emplace_back(name, inPack(i));
        else
            descriptions.emplace_back(name, ValueMap{{"common", i % 8 == 1 ? settings : picture}});
    }
    return ValueMap{
        {"packs", std::move(packs)}, {"res", ValueMap(std::move(data))}, {"desc", ValueMap(std::move(descriptions))}};
}

void readIndex(benchmark::State& state) {
    // Packing happens once before the loop. Only unpacking, parsing and indexing are timed.
    const Value::Bytes file = deflate(writeAmf3(makeIndex()));
    for ([[maybe_unused]] auto _ : state) {
        // A new index for each iteration, so that reading doesn't meet entries of the one before.
        // Its destruction is timed too.
        ResIndex index;
        // All entries made above are under "common", so without this name in the list there would
        // be nothing to match.
        index.read(readAmf3(inflate(file)), {"en", "common"});
        benchmark::DoNotOptimize(index);
    }
}

void parseJson(benchmark::State& state) {
    // The text isn't compressed, so unlike readIndex, this benchmark has no inflating in its time.
    const std::string text = writeJson(makeIndex());
    for ([[maybe_unused]] auto _ : state)
        benchmark::DoNotOptimize(nlohmann::json::parse(text));
}

BENCHMARK(readIndex)->Name("read_index/quintfell")->Unit(benchmark::kMillisecond);
BENCHMARK(parseJson)->Name("read_index/json")->Unit(benchmark::kMillisecond);

} // namespace

} // namespace quintfell
