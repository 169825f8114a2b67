#pragma once

#include "core/serialization/byte_reader.h"
#include "core/serialization/value.h"

namespace quintfell {

// Reads one AMF3 value and moves the reader behind it. Objects of any class become maps. Throws DataError for invalid
// data. Nesting and counts are limited, so that no data can exhaust the memory or the stack.
Value readAmf3(ByteReader& reader);
Value readAmf3(std::span<const std::uint8_t> data);

// Appends the value to the data. Live objects are written as null. Throws DataError for an empty key.
void writeAmf3(const Value& value, Value::Bytes& data);
Value::Bytes writeAmf3(const Value& value);

// Appends a packed list of whole numbers. (The packed numbers of a Value are always written as reals.)
void writeAmf3Integers(std::span<const std::int32_t> integers, Value::Bytes& data);

} // namespace quintfell
