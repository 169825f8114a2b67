#pragma once

#include "core/math/geometry.h"
#include "platform/picture/bitmap.h"

#include <gmock/gmock.h>

#include <cstdint>
#include <cstdlib>
#include <ostream>

namespace quintfell {

// A pixel as 0xRRGGBBAA, with the colours multiplied by alpha. A failing test prints it in this form. Colours that
// differ by 1 count as equal, because GPUs round differently.
struct Pixel {
    std::uint32_t rgba = 0;

    friend bool operator==(Pixel left, Pixel right) {
        for (int shift = 0; shift < 32; shift += 8)
            if (std::abs(static_cast<int>(left.rgba >> shift & 0xFF) - static_cast<int>(right.rgba >> shift & 0xFF)) >
                1)
                return false;
        return true;
    }

    friend void PrintTo(Pixel pixel, std::ostream* out) { *out << std::hex << "0x" << pixel.rgba << std::dec; }
};

inline Pixel pixelAt(const Bitmap& bitmap, int x, int y) {
    const std::uint8_t* parts = bitmap.at(x, y);
    return {static_cast<std::uint32_t>(parts[0]) << 24 | static_cast<std::uint32_t>(parts[1]) << 16 |
            static_cast<std::uint32_t>(parts[2]) << 8 | parts[3]};
}

// Returns the number of pixels that aren't fully transparent.
inline int coveredArea(const Bitmap& bitmap) {
    int count = 0;
    for (std::size_t i = 3; i < bitmap.pixels.size(); i += 4)
        count += bitmap.pixels[i] != 0;
    return count;
}

// Returns the smallest rectangle around all pixels that aren't fully transparent.
inline Rectangle shownArea(const Bitmap& bitmap) {
    Rectangle area;
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x)
            if (bitmap.at(x, y)[3] != 0)
                area = area.united({static_cast<double>(x), static_cast<double>(y), 1, 1});
    return area;
}

} // namespace quintfell
