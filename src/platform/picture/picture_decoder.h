#pragma once

#include "platform/picture/bitmap.h"

#include <cstdint>
#include <span>

namespace quintfell {

inline constexpr int LONGEST_PICTURE_SIDE = 4096;

// Decodes a PNG, JPEG or WebP file. Throws DataError for an invalid file, and also if a side is longer than allowed.
// The size is checked in the file's header before any memory is allocated. Can be called on any thread.
Bitmap decodePicture(std::span<const std::uint8_t> file, int longestSide = LONGEST_PICTURE_SIDE);

// Reads only the size of such a file. Returns a bitmap with a width and a height but without pixels. Throws DataError.
Bitmap measurePicture(std::span<const std::uint8_t> file);

} // namespace quintfell
