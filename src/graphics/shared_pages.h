#pragma once

#include "graphics/frame.h"

#include <memory>

namespace quintfell {

// Puts small pictures that the program makes itself, such as texts, onto shared texture pages, so that many of them are
// drawn in one call. The pages are restored automatically after the GPU context was lost.
class SharedPages {
public:
    // Returns a frame that shows the bitmap, or null if the GPU refuses it. The picture keeps its place until the last
    // pointer to the frame is gone, or longer if something else still shows it, such as a frozen node.
    static std::shared_ptr<const Frame> add(const Bitmap& bitmap);
};

} // namespace quintfell
