#pragma once

#include <filesystem>
#include <string_view>

namespace quintfell {

// The text is on the disk before it takes the place of the old one, so a crash leaves one of the two. Only its user may
// read the file. Throws std::system_error.
void replaceFile(const std::filesystem::path& file, std::string_view text);

} // namespace quintfell
