#pragma once

#include "core/serialization/value.h"

#include <filesystem>

namespace quintfell {

// All of a file. Throws std::system_error when it can't be read.
Value::Bytes readFile(const std::filesystem::path& path);

} // namespace quintfell
