#include "resources/packs_loader.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "resources/res_events.h"

#include <algorithm>

namespace quintfell {

void PacksLoader::start(const std::vector<ResPack*>& packs, std::function<void()> completed,
                        std::function<void()> failed) {
    m_packs.clear();
    std::int64_t bytes = 0;
    for (ResPack* pack : packs) {
        m_packs.push_back({pack});
        bytes += pack->progress().total;
    }
    m_completed = std::move(completed);
    m_failed = std::move(failed);
    Logger::info(concat("[PacksLoader][start] ", packs.size(), " packs ", bytes, " bytes"));

    using Event = EvResPackLoadComplete;
    EventsQueue& queue = EventsQueue::instance();
    m_packLoaded = queue.subscribe<Event>(Event::OK_ID, [this](Event& event) { onPackEvent(event.packName(), true); });
    m_packFailed =
        queue.subscribe<Event>(Event::ERROR_ID, [this](Event& event) { onPackEvent(event.packName(), false); });
    promote();
}

void PacksLoader::onPackEvent(const std::string& packName, bool isLoaded) {
    const auto entry = std::ranges::find(m_packs, packName, [](const Entry& each) { return each.pack->name(); });
    if (entry == m_packs.end())
        return;
    if (!isLoaded)
        return finish(m_failed);
    entry->isCompleted = true;
    promote();
}

// Starts what is due. A pack that a handle has loaded already counts, and one that a handle is loading is waited for.
void PacksLoader::promote() {
    for (Entry& entry : m_packs) {
        entry.isCompleted |= entry.pack->state() == ResPack::STATE_LOADED;
        if (entry.isCompleted)
            continue;
        if (entry.pack->state() == ResPack::STATE_ERROR)
            return finish(m_failed);
        if (entry.pack->state() == ResPack::STATE_INITIAL) {
            Logger::info(concat("[PacksLoader][promotePackPreload] starting ", entry.pack->name()));
            entry.pack->preload();
        }
        if (!m_concurrently)
            return;
    }
    if (std::ranges::all_of(m_packs, &Entry::isCompleted))
        finish(m_completed);
}

void PacksLoader::finish(std::function<void()> callback) {
    m_packLoaded.end();
    m_packFailed.end();
    callback();
}

double PacksLoader::progress() const {
    ResPack::Progress sum;
    for (const Entry& entry : m_packs) {
        const ResPack::Progress& pack = entry.pack->progress();
        sum.loaded += entry.isCompleted ? pack.total : pack.loaded;
        sum.total += pack.total;
    }
    return sum.total == 0 ? 1 : static_cast<double>(sum.loaded) / static_cast<double>(sum.total);
}

} // namespace quintfell
