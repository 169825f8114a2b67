#pragma once

#include <cstdint>
#include <span>

namespace quintfell {

struct CRC32 {
    // The standard checksum, as Ethernet and zip files have it.
    static std::uint32_t compute(std::span<const std::uint8_t> data);
};

} // namespace quintfell
