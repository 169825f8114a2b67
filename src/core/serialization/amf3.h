#pragma once

#include "core/serialization/byte_reader.h"
#include "core/serialization/value.h"

namespace quintfell {

// Reads one AMF3 value from where the reader stands and leaves it behind the value. Objects become maps whatever their
// class. Throws DataError; nesting and counts are bounded, so that no data can exhaust the memory or the stack.
Value readAmf3(ByteReader& reader);
Value readAmf3(std::span<const std::uint8_t> data);

// Appends the value. Live objects are written as null.
void writeAmf3(const Value& value, Value::Bytes& data);
Value::Bytes writeAmf3(const Value& value);

// Appends a packed list of whole numbers; a Value's packed numbers are written as reals.
void writeAmf3Integers(std::span<const std::int32_t> integers, Value::Bytes& data);

} // namespace quintfell
