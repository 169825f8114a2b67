/*
 * Packs and unpacks raw DEFLATE data in memory through zlib. Both directions use the same window
 * setting, and zlib gets the whole input at once. Packing reserves the worst-case size up front,
 * while unpacking grows its buffer round by round up to the caller's limit.
 */
#include "core/serialization/deflate.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <zlib.h>

#include <algorithm>

namespace quintfell {

namespace {

// zlib takes a negative window size as the request for a stream without any wrapper.
constexpr int RAW = -MAX_WBITS;

// zlib's input pointer isn't const, but zlib doesn't change the data.
void setInput(z_stream& stream, std::span<const std::uint8_t> data) {
    stream.next_in = const_cast<Bytef*>(data.data());
    stream.avail_in = static_cast<uInt>(data.size());
}

} // namespace

Value::Bytes deflate(std::span<const std::uint8_t> data) {
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, RAW, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY);
    setInput(stream, data);
    // With room for deflateBound() bytes, a single call with Z_FINISH completes the stream.
    Value::Bytes packed(deflateBound(&stream, stream.avail_in));
    stream.next_out = packed.data();
    stream.avail_out = static_cast<uInt>(packed.size());
    ::deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

Value::Bytes inflate(std::span<const std::uint8_t> data, std::size_t mostBytes) {
    z_stream stream{};
    inflateInit2(&stream, RAW);
    setInput(stream, data);
    Value::Bytes unpacked;
    int result = Z_OK;
    while (result == Z_OK && unpacked.size() < mostBytes) {
        // For 100 bytes of input the buffer grows to 400, 800, 1600 and so on, cut off at the
        // limit.
        const std::size_t room = std::max({data.size() * 4, unpacked.size() * 2, std::size_t{256}});
        unpacked.resize(std::min(room, mostBytes));
        // Growing may move the buffer, so the output pointer is set anew from the count of bytes
        // written so far.
        stream.next_out = unpacked.data() + stream.total_out;
        stream.avail_out = static_cast<uInt>(unpacked.size() - stream.total_out);
        result = ::inflate(&stream, Z_NO_FLUSH);
    }
    unpacked.resize(stream.total_out);
    inflateEnd(&stream);
    // Z_OK here means that the buffer reached the limit before zlib saw the end of the stream.
    if (result == Z_OK)
        throw DataError(concat("unpacks to more than ", mostBytes, " bytes"));
    if (result != Z_STREAM_END)
        throw DataError(concat("broken compressed data at byte ", data.size() - stream.avail_in));
    return unpacked;
}

} // namespace quintfell
