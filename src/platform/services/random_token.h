#pragma once

#include <string>

namespace quintfell {

// 128 bits that nobody can guess, as 32 hexadecimal digits.
std::string randomToken();

} // namespace quintfell
