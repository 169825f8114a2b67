#pragma once

#include "core/serialization/value.h"
#include "graphics/frame.h"

namespace quintfell {

// With LATER, the picture is decoded on another thread and is transparent until then, so that the window doesn't have
// to wait for it. It must be valid, because errors aren't reported.
enum class PictureDecoding { NOW, LATER };

// Returns a frame with the whole picture of an encoded file in a data pack. All frames of the same file share one page.
// Throws DataError.
Frame frameOfPictureFile(const Value& file, PictureDecoding decoding);

} // namespace quintfell
