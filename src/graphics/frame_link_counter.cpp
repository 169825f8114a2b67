/*
 * Counts the pixels of all registered atlas pages and unloads unused ones to make room for a new
 * page. Room takes the sums and collects the candidates in one pass over countedPages();
 * canMakeSpaceFor() only asks it for a verdict, while makeSpaceFor() goes on to unload. The
 * registry and the frame time are shared by the whole program. The registry holds plain pointers,
 * so a source must be unregistered before it or its texture is destroyed.
 */
#include "graphics/frame_link_counter.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "graphics/caps.h"

#include <algorithm>
#include <vector>

namespace quintfell {

namespace {

struct CountedPage {
    const Texture* texture;
    IFrameSource* source;
};

std::int64_t currentTime = 0;

std::vector<CountedPage>& countedPages() {
    static std::vector<CountedPage> registered;
    return registered;
}

struct Room {
    std::int64_t total;
    std::int64_t disposable = 0;
    std::vector<CountedPage> candidates;

    // The total starts with the wanted page as if it were loaded already. If it is registered too,
    // it is skipped, so that it is neither counted twice nor unloaded to make room for itself.
    explicit Room(const IFrameSource& wanted) : total(wanted.sizePixels()) {
        for (const CountedPage& page : countedPages()) {
            if (page.source == &wanted) {
                Logger::warning(concat("[FrameLinkCounter] Source is loaded again: ", wanted.name()));
                continue;
            }
            total += page.source->sizePixels();
            if (page.source->isAutoDisposed() && page.texture->links() == 0) {
                disposable += page.source->sizePixels();
                candidates.push_back(page);
            }
        }
    }

    bool suffices() const {
        // Assumes that all candidates go. With a limit of 100, a wanted page of 30, a linked page
        // of 50 and an unused one of 40, the total is 120, but 120 - 40 = 80 fits. Exactly the
        // limit fits too.
        if (total - disposable <= Caps::MAX_ATLAS_MEMORY_LIMIT)
            return true;
        std::string atlases = "Atlases:";
        for (const CountedPage& page : countedPages())
            atlases += concat(" [ ", page.source->name(), " : ", page.texture->links(), " ] ");
        Logger::warning(
            concat("[FrameLinkCounter][checkCanMakeSpaceFor] Nothing to unload, size limit exceded: ", atlases));
        return false;
    }
};

} // namespace

void FrameLinkCounter::setTime(std::int64_t frameTime) {
    currentTime = frameTime;
}

std::int64_t FrameLinkCounter::time() {
    return currentTime;
}

void FrameLinkCounter::registerSource(const Texture& page, IFrameSource& source) {
    countedPages().push_back({&page, &source});
}

void FrameLinkCounter::unregisterSource(IFrameSource& source) {
    const auto page = std::find_if(countedPages().begin(), countedPages().end(),
                                   [&](const CountedPage& p) { return p.source == &source; });
    if (page == countedPages().end()) {
        Logger::warning("[FrameLinkCounter][unregisterSource] resource has not been added, but you want to delete it");
        return;
    }
    // Remaining links only cause a warning; the page is taken off the list all the same.
    if (page->texture->links() != 0)
        Logger::warning("[FrameLinkCounter][unregisterSource] you are destroying pack, but it has some active links");
    Logger::info(concat("[FrameLinkCounter][unregisterSource]", source.name()));
    countedPages().erase(page);
}

bool FrameLinkCounter::canMakeSpaceFor(const IFrameSource& source) {
    return Room(source).suffices();
}

bool FrameLinkCounter::makeSpaceFor(const IFrameSource& source) {
    Room room(source);
    if (!room.suffices())
        return false;
    // The smallest time comes first, so pages with time 0, which were never linked, go before all
    // others.
    std::sort(room.candidates.begin(), room.candidates.end(), [](const CountedPage& left, const CountedPage& right) {
        return left.texture->lastLinkTime() < right.texture->lastLinkTime();
    });
    // This walks through the room's own copy, because unloadPage() unregisters the source and so
    // changes countedPages() during the loop. As suffices() was true, the total is within the
    // limit after the last candidate at the latest. If the new page fits from the start, nothing
    // is unloaded.
    for (const CountedPage& page : room.candidates) {
        if (room.total <= Caps::MAX_ATLAS_MEMORY_LIMIT)
            break;
        if (page.texture->lastLinkTime() == 0)
            Logger::warning(concat("[FrameLinkCounter][makeSpaceFor] Disposing source that never been used: ",
                                   page.source->name()));
        room.total -= page.source->sizePixels();
        page.source->unloadPage();
    }
    return true;
}

} // namespace quintfell
