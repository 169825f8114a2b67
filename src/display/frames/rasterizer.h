#pragma once

#include "graphics/frame.h"

namespace quintfell {

class VectorClip;

// Draws the vector clips of movie libraries. Each frame of a clip becomes a Frame with the same origin.
class Rasterizer {
public:
    // Returns the clip's frames, which are drawn only once. Never null. If drawing fails, the list is empty and the
    // reason is logged.
    static FrameList rasterize(const VectorClip& clip);
};

} // namespace quintfell
