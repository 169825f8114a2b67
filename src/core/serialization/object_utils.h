#pragma once

#include "core/serialization/value.h"

#include <string_view>

namespace quintfell {

// For data of any shape, such as replies from the web: what isn't there, or is none, gives the default.
namespace ObjectUtils {

Value getOrElse(const Value& object, std::string_view name, Value otherwise);

// At the end of a path of names, such as "price.value".
Value getByPathOrElse(const Value& object, std::string_view path, Value otherwise);

// Of equal names the source's counts.
void merge(ValueMap& target, const ValueMap& source);

// Both in one, the second over the first; none when both are.
Value safeConcat(const Value& first, const Value& second);

} // namespace ObjectUtils

} // namespace quintfell
