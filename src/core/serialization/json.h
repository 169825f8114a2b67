#pragma once

#include "core/serialization/value.h"

#include <string>
#include <string_view>

namespace quintfell {

// Reads JSON. Throws DataError for invalid JSON, but never quotes the text, which may hold secrets.
Value readJson(std::string_view text);

// Like readJson(), but logs or reports invalid JSON, also without the text, and returns `otherwise`.
Value tryParseJSON(std::string_view text, Value otherwise = {});

// Writes a value as JSON. Bytes and live objects become null, because JSON has no form for them. With an indent of 0
// the result is one line.
std::string writeJson(const Value& value, int indent = 0);

} // namespace quintfell
