#pragma once

#include <cstdint>
#include <span>

namespace quintfell {

// Fills the bytes from the system's secure source, for keys and whatever else nobody may guess.
void fillSecurely(std::span<std::uint8_t> bytes);

} // namespace quintfell
