#pragma once

#include <filesystem>

namespace quintfell {

// Writes all files below the folder into a new archive, with their paths relative to the folder. Throws
// std::runtime_error.
void zipFolder(const std::filesystem::path& folder, const std::filesystem::path& archive);

} // namespace quintfell
