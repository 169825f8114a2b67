#pragma once

#include <filesystem>

namespace quintfell {

// Puts every file below the folder into a new archive, under its path from there. Throws std::runtime_error.
void zipFolder(const std::filesystem::path& folder, const std::filesystem::path& archive);

} // namespace quintfell
