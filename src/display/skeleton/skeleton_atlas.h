#pragma once

#include "display/frames/frame_loader.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// The pictures that one skeleton shows or is about to show. It holds their pages, so that the first ones don't go while
// the last ones load.
class SkeletonAtlas {
public:
    // A part of a page, both sides in parts of 1.
    struct Region {
        TextureLink page;
        float u = 0;
        float v = 0;
        float width = 0;
        float height = 0;
    };

    // Calls back whenever a picture has come, come anew or failed, but never while the atlas is made.
    SkeletonAtlas(const std::vector<std::string>& resources, std::function<void()> updated);

    // Every picture is there.
    bool ready() const;

    // One can't be had.
    bool failed() const;

    const Region& region(int index) const { return m_regions[static_cast<std::size_t>(index)]; }

private:
    void onLoaded(std::size_t index);

    std::vector<Region> m_regions;
    Callbacks<> m_updated;
    std::vector<std::unique_ptr<FrameLoader>> m_loaders;
};

} // namespace quintfell
