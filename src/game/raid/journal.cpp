/*
 * Keeps entries in order of arrival and sorts them on the first read after an addition. The set of
 * sources rejects duplicates, and the scroll length follows each change in the number of entries.
 */
#include "game/raid/journal.h"

#include "core/logger/logger.h"
#include "servermodel/home/map_items.h"

#include <algorithm>
#include <utility>

namespace quintfell {

const std::vector<JournalEntry>& Journal::entries() const {
    const auto order = [](const JournalEntry& entry) { return std::pair(entry.timestamp, entry.enemyId); };
    // Entries with equal times are ordered by enemy, and full ties keep their order of arrival.
    if (!std::exchange(m_isInOrder, true))
        std::ranges::stable_sort(m_entries, {}, order);
    return m_entries;
}

void Journal::addEntry(JournalEntryItem& item) {
    if (!m_sources.insert(&item).second)
        return Logger::warning("[Journal] entry dup");
    // The shared pointer in the callback keeps the item alive, so the raw source pointer stays
    // valid as long as the entry exists.
    append({{.enemyId = item.enemyId(),
             .timestamp = static_cast<double>(item.timestamp()),
             .isKilledCat = !item.killedCatLevels().empty(),
             .isStoleFish = !item.stolenFishBoxSizes().empty(),
             .revenge = [kept = share(item)] { kept->revenge(); },
             .source = &item}});
}

void Journal::removeEntry(const JournalEntryItem& item) {
    if (m_sources.erase(&item) == 0)
        return Logger::warning("[Journal] removing unknown entry");
    // Erasing keeps the order of the rest, so no new sort is needed.
    std::erase_if(m_entries, [&](const JournalEntry& entry) { return entry.source == &item; });
    m_scroll.setLength(static_cast<int>(m_entries.size()));
}

void Journal::append(const std::vector<JournalEntry>& entries) {
    m_entries.insert(m_entries.end(), entries.begin(), entries.end());
    m_isInOrder = false;
    m_scroll.setLength(static_cast<int>(m_entries.size()));
    m_changed.dispatch();
}

} // namespace quintfell
