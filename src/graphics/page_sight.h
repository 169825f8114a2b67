#pragma once

#include "core/events/subscription.h"

#include <functional>

namespace quintfell {

class Texture;
struct GpuBatch;

// Tells the owners of texture pages whether their page is visible. The number of links doesn't tell that, because a
// hidden screen keeps its links.
class PageSight {
public:
    // Calls back after each frame of the window, and tells whether the page was drawn within the last frames. The page
    // must live as long as the subscription.
    [[nodiscard]] static Subscription watch(const Texture& page, std::function<void(bool isInSight)> callback);

    // The painter calls the first for what a frame of the window shows, and the second at the end of the frame. What
    // TreePainter::drawInto() draws doesn't count, except the content of masked nodes.
    static void noticeDrawn(const GpuBatch& batch);
    static void endFrame();
};

} // namespace quintfell
