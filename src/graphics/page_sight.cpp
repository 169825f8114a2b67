#include "graphics/page_sight.h"

#include "core/events/callbacks.h"
#include "graphics/texture.h"
#include "platform/gpu/gpu_batch.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace quintfell {

namespace {

// Short enough that the pages of the old screen count as out of sight before the next screen has faded in.
constexpr int FRAMES_IN_SIGHT = 6;

struct WatchedPage {
    const Texture* texture = nullptr;
    Callbacks<bool> callback;
    std::int64_t framesUnseen = 0;
};

// Never destroyed, because some pages live until the process ends.
std::vector<std::unique_ptr<WatchedPage>>& watchedPages() {
    static auto& watched = *new std::vector<std::unique_ptr<WatchedPage>>;
    return watched;
}

} // namespace

Subscription PageSight::watch(const Texture& page, std::function<void(bool)> callback) {
    std::erase_if(watchedPages(), [](const auto& watched) { return watched->callback.empty(); });
    WatchedPage& watched = *watchedPages().emplace_back(std::make_unique<WatchedPage>());
    watched.texture = &page;
    return watched.callback.add(std::move(callback));
}

// A page without pixels has a null texture, and so has every run of triangles that shows such a page. Null isn't
// compared, because it would match the runs of other pages.
void PageSight::noticeDrawn(const GpuBatch& batch) {
    for (const auto& page : watchedPages()) {
        const GpuTexture* texture = page->callback.empty() ? nullptr : page->texture->gpu();
        for (std::size_t i = 0; texture && i < batch.runs.size(); ++i)
            if (batch.runs[i].state.texture == texture)
                page->framesUnseen = 0;
    }
}

void PageSight::endFrame() {
    for (const auto& page : watchedPages())
        page->callback.call(page->framesUnseen++ < FRAMES_IN_SIGHT);
}

} // namespace quintfell
