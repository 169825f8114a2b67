#pragma once

#include "core/events/subscription.h"

#include <functional>

namespace quintfell {

class Texture;
struct GpuBatch;

// Tells the owners of texture pages which of them can be seen. A screen that is hidden keeps its links on its pages,
// and only here it shows that their pixels could rest meanwhile.
class PageSight {
public:
    // Calls back after each frame on the window: whether anything of the page was drawn in the last moments. The page
    // must live as long as the subscription.
    [[nodiscard]] static Subscription watch(const Texture& page, std::function<void(bool isInSight)> callback);

    // From whoever draws: all triangles that are sent off, and the end of each frame on the window.
    static void noticeDrawn(const GpuBatch& batch);
    static void endFrame();
};

} // namespace quintfell
