#pragma once

#include <cstdint>
#include <span>

namespace quintfell {

// Fills the bytes with secure random numbers of the system, for keys and other secrets.
void fillSecurely(std::span<std::uint8_t> bytes);

} // namespace quintfell
