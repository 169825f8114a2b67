#include "resources/packs_loader.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

void PacksLoader::start(const std::vector<ResPack*>& packs, std::function<void()> completed,
                        std::function<void()> failed) {
    m_completed = std::move(completed);
    m_failed = std::move(failed);
    m_isStarted = true;
    ++m_set;
    m_packs.clear();
    m_packs.reserve(packs.size());
    std::int64_t bytes = 0;
    for (ResPack* pack : packs) {
        Entry& entry = m_packs.emplace_back(Entry{pack, pack->state() == ResPack::STATE_LOADED});
        entry.finished = pack->onFinished([this, &entry](bool isLoaded) {
            entry.isCompleted = isLoaded;
            isLoaded ? loadNext() : finish(m_failed);
        });
        bytes += pack->progress().total;
    }
    Logger::info(concat("[PacksLoader][start] ", packs.size(), " packs ", bytes, " bytes"));
    loadNext();
}

// Loads the next pack, or with IN_PARALLEL all that are left. Waits for a pack that a handle is loading already. A pack
// may finish within the call, and its callback may destroy this object or start another set.
void PacksLoader::loadNext() {
    if (std::ranges::all_of(m_packs, &Entry::isCompleted))
        return finish(m_completed);
    const Ref<PacksLoader> alive(*this);
    const int set = m_set;
    for (const Entry& next : m_packs) {
        if (next.isCompleted)
            continue;
        if (next.pack->state() == ResPack::STATE_ERROR && !next.pack->isRetryDue())
            return finish(m_failed);
        if (next.pack->state() != ResPack::STATE_FETCHING) {
            Logger::info(concat("[PacksLoader][promotePackPreload] starting ", next.pack->name()));
            next.pack->preload();
        }
        if (!alive || m_set != set || !m_completed || m_mode == IN_SERIES)
            return;
    }
}

void PacksLoader::finish(std::function<void()>& callback) {
    for (Entry& entry : m_packs)
        entry.finished.end();
    const std::function<void()> last = std::move(callback);
    m_completed = m_failed = nullptr;
    last();
}

double PacksLoader::progress() const {
    if (!m_isStarted)
        return 0;
    ResPack::Progress sum;
    for (const Entry& entry : m_packs) {
        const ResPack::Progress& pack = entry.pack->progress();
        sum.loaded += entry.isCompleted ? pack.total : pack.loaded;
        sum.total += pack.total;
    }
    return sum.total == 0 ? 1 : static_cast<double>(sum.loaded) / static_cast<double>(sum.total);
}

} // namespace quintfell
