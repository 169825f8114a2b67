#pragma once

#include <cstdint>
#include <vector>

namespace quintfell {

// Decoded pixels, row by row from the top. Each has a byte for red, green, blue and alpha, with the colours multiplied
// by alpha.
struct Bitmap {
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;

    static Bitmap transparent(int width, int height) {
        return {width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4)};
    }

    const std::uint8_t* at(int x, int y) const { return &pixels[(static_cast<std::size_t>(y) * width + x) * 4]; }
    std::uint8_t* at(int x, int y) { return &pixels[(static_cast<std::size_t>(y) * width + x) * 4]; }
};

} // namespace quintfell
