#pragma once

#include "platform/picture/bitmap.h"

namespace quintfell {

// Averages each pixel with those around it, twice over a box with sides of so many pixels. What is nearer to the edge
// than that becomes black, because it has no full neighbourhood. A picture too small to have any other is returned as
// it is.
Bitmap blurred(Bitmap bitmap, int size);

} // namespace quintfell
