#pragma once

#include "core/serialization/value.h"

#include <string_view>

namespace quintfell {

// Functions for data of unknown shape, such as replies from the web. A missing or null value gives the default.
namespace ObjectUtils {

Value getOrElse(const Value& object, std::string_view name, Value otherwise);

// Returns the value at the end of a path of names, such as "price.value".
Value getByPathOrElse(const Value& object, std::string_view path, Value otherwise);

// Copies all entries of the source into the target, also over existing ones.
void merge(ValueMap& target, const ValueMap& source);

// Returns a map with the entries of both values. The second one's entries win. Returns null if both are null.
Value safeConcat(const Value& first, const Value& second);

} // namespace ObjectUtils

} // namespace quintfell
