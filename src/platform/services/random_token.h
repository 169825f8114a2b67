#pragma once

#include <string>

namespace quintfell {

// Returns 128 secure random bits as 32 hexadecimal digits.
std::string randomToken();

} // namespace quintfell
