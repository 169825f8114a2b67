#pragma once

#include "graphics/frame.h"
#include "graphics/tree_painter.h"

#include <string>
#include <vector>

namespace quintfell {

// A picture whose pixels are letters, so that a test can check where each pixel is drawn. A blank is transparent.
using Letters = std::vector<std::string>;

inline Bitmap letterBitmap(const Letters& rows) {
    Bitmap bitmap = Bitmap::transparent(static_cast<int>(rows[0].size()), static_cast<int>(rows.size()));
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x)
            if (const char letter = rows[y][x]; letter != ' ') {
                const auto shade = static_cast<std::uint8_t>(10 + (letter - 'a') * 9);
                std::uint8_t* pixel = bitmap.at(x, y);
                pixel[0] = pixel[1] = pixel[2] = shade;
                pixel[3] = 255;
            }
    return bitmap;
}

inline Frame letterFrame(const Letters& rows) {
    return Frame::whole(Texture::fromBitmap(letterBitmap(rows)));
}

// Draws the tree and returns its pixels as letters. A "?" is a pixel that is half transparent or has a mixed colour.
inline Letters drawLetters(const DisplayNode& tree, int width, int height) {
    const Bitmap bitmap = drawToBitmap(tree, width, height);
    Letters rows(height, std::string(width, ' '));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const std::uint8_t* pixel = bitmap.at(x, y);
            const int shade = pixel[0] - 10 + 1;
            if (pixel[3] != 0)
                rows[y][x] = pixel[3] == 255 && shade >= 0 && shade % 9 <= 2 ? static_cast<char>('a' + shade / 9) : '?';
        }
    return rows;
}

} // namespace quintfell
