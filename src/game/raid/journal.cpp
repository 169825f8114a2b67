#include "game/raid/journal.h"

#include "core/logger/logger.h"
#include "servermodel/home/map_items.h"

#include <algorithm>
#include <utility>

namespace quintfell {

void Journal::addEntry(JournalEntryItem& item) {
    if (std::ranges::count(m_entries, &item, &JournalEntry::source) > 0)
        return Logger::warning("[Journal] entry dup");
    insert({{.enemyId = item.enemyId(),
             .timestamp = static_cast<double>(item.timestamp()),
             .isKilledCat = !item.killedCatLevels().empty(),
             .isStoleFish = !item.stolenFishBoxSizes().empty(),
             .revenge = [kept = share(item)] { kept->revenge(); },
             .source = &item}});
}

void Journal::removeEntry(const JournalEntryItem& item) {
    const auto found = std::ranges::find(m_entries, &item, &JournalEntry::source);
    if (found == m_entries.end())
        return Logger::warning("[Journal] removing unknown entry");
    m_entries.erase(found);
    m_scroll.setLength(static_cast<int>(m_entries.size()));
}

void Journal::insert(const std::vector<JournalEntry>& entries) {
    const auto order = [](const JournalEntry& entry) { return std::pair(entry.timestamp, entry.enemyId); };
    for (const JournalEntry& entry : entries)
        m_entries.insert(std::ranges::upper_bound(m_entries, order(entry), {}, order), entry);
    m_scroll.setLength(static_cast<int>(m_entries.size()));
    m_changed.dispatch();
}

} // namespace quintfell
