#pragma once

#include "platform/picture/bitmap.h"

#include <cstdint>
#include <span>

namespace quintfell {

inline constexpr int LONGEST_PICTURE_SIDE = 4096;

// Decodes a PNG, JPEG or WebP file. Throws DataError, also for a picture with a longer side than is allowed: that is
// seen in the head of the file, before any memory is taken for pixels. May be called on any thread.
Bitmap decodePicture(std::span<const std::uint8_t> file, int longestSide = LONGEST_PICTURE_SIDE);

// The width and height that the head of such a file tells, without any pixels. Throws DataError.
Bitmap measurePicture(std::span<const std::uint8_t> file);

} // namespace quintfell
