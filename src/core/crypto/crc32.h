#pragma once

#include <cstdint>
#include <span>

namespace quintfell {

struct CRC32 {
    // Returns the standard CRC-32, as used by Ethernet and zip files.
    static std::uint32_t compute(std::span<const std::uint8_t> data);
};

} // namespace quintfell
