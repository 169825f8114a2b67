/*
 * Computes the checksum with zlib; empty data gives 0.
 */
#include "core/crypto/crc32.h"

#include <zlib.h>

namespace quintfell {

std::uint32_t CRC32::compute(std::span<const std::uint8_t> data) {
    return static_cast<std::uint32_t>(crc32_z(0, data.data(), data.size()));
}

} // namespace quintfell
