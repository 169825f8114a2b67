#pragma once

#include <string_view>

namespace quintfell {

// Whether a path from the index or a description stays below the client root, also for a server that decodes it: it
// names no scheme and no drive, doesn't begin at the top, and never goes up.
bool isClientPath(std::string_view path);

} // namespace quintfell
