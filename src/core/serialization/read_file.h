#pragma once

#include "core/serialization/value.h"

#include <filesystem>

namespace quintfell {

// Returns the whole content of a file. Throws std::system_error if it can't be read.
Value::Bytes readFile(const std::filesystem::path& path);

} // namespace quintfell
