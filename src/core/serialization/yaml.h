#pragma once

#include "core/serialization/value.h"

#include <string_view>

namespace quintfell {

// Reads one YAML document. An unquoted scalar becomes a number, a boolean or null if it looks like one; a quoted scalar
// is always a text. Throws DataError with the line of the fault.
Value readYaml(std::string_view text);

} // namespace quintfell
