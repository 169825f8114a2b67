#pragma once

#include "core/serialization/value.h"
#include "graphics/frame.h"

namespace quintfell {

// LATER lets the first frame be shown before the picture is decoded. The picture must be valid then, because errors
// aren't reported.
enum class PictureDecoding { NOW, LATER };

// Returns a frame with the whole picture of an encoded file in a data pack. All frames of the same file share one page.
// Throws DataError.
Frame frameOfPictureFile(const Value& file, PictureDecoding decoding);

} // namespace quintfell
