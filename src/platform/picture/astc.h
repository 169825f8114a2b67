#pragma once

#include "platform/picture/bitmap.h"

#include <cstdint>
#include <span>

namespace quintfell {

// A compressed picture as astcenc writes it: a short header and blocks of 16 bytes. Its colours are multiplied by
// alpha, as those of a Bitmap are (astcenc's option -pp-premultiply).
struct AstcPicture {
    int width;
    int height;
    int blockWidth;
    int blockHeight;
    std::span<const std::uint8_t> blocks; // belong to whoever gave the data

    // Checks the header and the length. Throws DataError.
    static AstcPicture read(std::span<const std::uint8_t> data);

    // The place of the block size among those that GPUs know, from the smallest block on.
    int format() const;
};

// For GPUs that can't read the format.
Bitmap decodeAstc(const AstcPicture& picture);

} // namespace quintfell
