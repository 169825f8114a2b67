#pragma once

#include "core/serialization/value.h"
#include "graphics/frame.h"

namespace quintfell {

// The first frame doesn't wait for what is decoded later; that must be sound, since nobody hears of a fault.
enum class PictureDecoding { NOW, LATER };

// The whole picture in an encoded file that a data pack holds. All who ask for the same file share one page. Throws
// DataError.
Frame frameOfPictureFile(const Value& file, PictureDecoding decoding);

} // namespace quintfell
