#pragma once

#include "display/frames/frame_loader.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// The pictures of one skeleton. It holds links on their pages, so that the first pages aren't unloaded while the last
// ones load.
class SkeletonAtlas {
public:
    // A region of a page, in fractions of the page's size.
    struct Region {
        TextureLink page;
        float u = 0;
        float v = 0;
        float width = 0;
        float height = 0;
    };

    // Calls back whenever a picture has loaded, reloaded or failed, but never within the constructor.
    SkeletonAtlas(const std::vector<std::string>& resources, std::function<void()> updated);

    // True once all pictures have loaded.
    bool ready() const;

    // True if a picture can't be loaded.
    bool failed() const;

    const Region& region(int index) const { return m_regions[static_cast<std::size_t>(index)]; }

private:
    void onLoaded(std::size_t index);

    std::vector<Region> m_regions;
    Callbacks<> m_updated;
    std::vector<std::unique_ptr<FrameLoader>> m_loaders;
};

} // namespace quintfell
