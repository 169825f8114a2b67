/*
 * Loads the pictures of a skeleton, one loader for each, and keeps their places on the texture
 * pages under the same index.
 */
#include "display/skeleton/skeleton_atlas.h"

#include <algorithm>

namespace quintfell {

SkeletonAtlas::SkeletonAtlas(const std::vector<std::string>& resources, std::function<void()> updated)
    : m_regions(resources.size()) {
    for (std::size_t i = 0; i < resources.size(); ++i) {
        // The loader is stored before load() starts, because onLoaded() looks it up by its index.
        m_loaders.push_back(std::make_unique<FrameLoader>([this, i] { onLoaded(i); }));
        m_loaders.back()->load(resources[i]);
    }
    // Added after the loads have started, so that a picture that is ready at once can't call the
    // owner within the constructor.
    m_updated.add(std::move(updated)).keepForever();
}

bool SkeletonAtlas::ready() const {
    return std::all_of(m_loaders.begin(), m_loaders.end(), [](const auto& loader) { return loader->available(); });
}

bool SkeletonAtlas::failed() const {
    return std::any_of(m_loaders.begin(), m_loaders.end(),
                       [](const auto& loader) { return loader->ready() && !loader->available(); });
}

// Takes the last frame of a resource that has several.
void SkeletonAtlas::onLoaded(std::size_t index) {
    if (m_loaders[index]->available()) {
        const Frame& frame = m_loaders[index]->frames()->back();
        // For example, a region 64 pixels wide on a page of 256 gets the width 0.25.
        const auto part = [](double pixels, int side) { return static_cast<float>(pixels / side); };
        const int width = frame.texture->width();
        const int height = frame.texture->height();
        m_regions[index] = {TextureLink(frame.texture), part(frame.region.x, width), part(frame.region.y, height),
                            part(frame.region.width, width), part(frame.region.height, height)};
    }
    m_updated.call();
}

} // namespace quintfell
