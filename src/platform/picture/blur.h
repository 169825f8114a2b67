#pragma once

#include "platform/picture/bitmap.h"

namespace quintfell {

// Replaces each pixel by the average of a box with this size, and does that twice. Pixels near the edge become black,
// because their box would extend beyond the picture. A picture that is nothing but edge stays unchanged.
Bitmap blurred(Bitmap bitmap, int size);

} // namespace quintfell
