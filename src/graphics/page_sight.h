#pragma once

#include "core/events/subscription.h"

#include <functional>

namespace quintfell {

class Texture;
struct GpuBatch;

// Tells the owners of texture pages whether their page is visible. A hidden screen keeps its links on its pages, so the
// links don't show that the pixels could be dropped meanwhile.
class PageSight {
public:
    // Calls back after each frame of the window, and tells whether the page was drawn within the last frames. The page
    // must live as long as the subscription.
    [[nodiscard]] static Subscription watch(const Texture& page, std::function<void(bool isInSight)> callback);

    // The painter calls these for each batch of triangles that it draws, and at the end of each frame of the window.
    static void noticeDrawn(const GpuBatch& batch);
    static void endFrame();
};

} // namespace quintfell
