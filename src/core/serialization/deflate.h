#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <span>

namespace quintfell {

// Packs data as raw DEFLATE, without the header and the checksum of zlib and gzip.
Value::Bytes deflate(std::span<const std::uint8_t> data);

// Unpacks the data. Throws DataError if it is invalid or unpacks to more than `mostBytes`.
Value::Bytes inflate(std::span<const std::uint8_t> data, std::size_t mostBytes = 64 << 20);

} // namespace quintfell
