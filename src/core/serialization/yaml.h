#pragma once

#include "core/serialization/value.h"

#include <string_view>

namespace quintfell {

// One document. A plain scalar becomes the number, boolean or null that it looks like; a quoted one stays text.
// Throws DataError with the line and column of the fault.
Value readYaml(std::string_view text);

} // namespace quintfell
