#pragma once

#include "core/serialization/value.h"

#include <string>
#include <string_view>

namespace quintfell {

// Reads JSON. Throws DataError with the position of the fault. The message never quotes the text, which may hold
// secrets.
Value readJson(std::string_view text);

// Like readJson(), but logs an error and returns `otherwise` for invalid JSON. The log line never quotes the text
// either.
Value tryParseJSON(std::string_view text, Value otherwise = {});

// Writes a value as JSON. Bytes and live objects become null, because JSON has no form for them. With an indent of 0
// the result is one line.
std::string writeJson(const Value& value, int indent = 0);

} // namespace quintfell
