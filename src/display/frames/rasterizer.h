#pragma once

#include "graphics/frame.h"

namespace quintfell {

class VectorClip;

// Draws the clips of libraries: a frame for each frame of the clip, around the clip's own origin.
class Rasterizer {
public:
    // Never null. A clip is drawn once and keeps its frames; one that can't be drawn has none, as the log then tells.
    static FrameList rasterize(const VectorClip& clip);
};

} // namespace quintfell
