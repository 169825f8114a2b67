#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <span>

namespace quintfell {

// Raw DEFLATE, without the head and the checksum that zlib and gzip put around it.
Value::Bytes deflate(std::span<const std::uint8_t> data);

// Throws DataError for broken data, and for data that unpacks to more than is allowed.
Value::Bytes inflate(std::span<const std::uint8_t> data, std::size_t mostBytes = 64 << 20);

} // namespace quintfell
