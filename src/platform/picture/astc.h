#pragma once

#include "platform/picture/bitmap.h"

#include <cstdint>
#include <span>

namespace quintfell {

// A compressed picture in the format of astcenc: a short header and blocks of 16 bytes. Its colours are multiplied by
// alpha like those of a Bitmap (astcenc's option -pp-premultiply).
struct AstcPicture {
    int width;
    int height;
    int blockWidth;
    int blockHeight;
    std::span<const std::uint8_t> blocks; // a part of the data that read() got, which must outlive the picture

    // Reads the header. Throws DataError if the header or the length is invalid.
    static AstcPicture read(std::span<const std::uint8_t> data);

    // Returns the index of the block size among the 14 that GPUs support, in the order of their GL constants, or 14 for
    // any other size.
    int format() const;
};

// Decodes a picture, for GPUs that can't read the format.
Bitmap decodeAstc(const AstcPicture& picture);

} // namespace quintfell
