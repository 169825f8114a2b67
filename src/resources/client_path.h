#pragma once

#include <string_view>

namespace quintfell {

// Returns true if a path from the index or a description stays below the client root, also after a server has decoded
// it. Such a path has no scheme and no drive, isn't absolute, and never leads up.
bool isClientPath(std::string_view path);

} // namespace quintfell
