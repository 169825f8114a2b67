#pragma once

#include <filesystem>
#include <string_view>

namespace quintfell {

// Replaces the content of a file. The new text is on the disk before it takes the old one's place, so a crash leaves
// one of the two. Only the current user may read the file. Throws std::system_error.
void replaceFile(const std::filesystem::path& file, std::string_view text);

} // namespace quintfell
