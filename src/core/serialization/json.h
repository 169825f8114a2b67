#pragma once

#include "core/serialization/value.h"

#include <string>
#include <string_view>

namespace quintfell {

// Throws DataError with the position of the fault; the text itself, which may hold secrets, is never part of it.
Value readJson(std::string_view text);

// For a text that may be no JSON: that is reported as an error, but not what it says, for it may hold secrets.
Value tryParseJSON(std::string_view text, Value otherwise = {});

// Bytes and live objects, which JSON has no form for, are written as null. With an indent of 0 all is one line.
std::string writeJson(const Value& value, int indent = 0);

} // namespace quintfell
