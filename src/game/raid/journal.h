#pragma once

#include "core/events/signal.h"
#include "servermodel/user_id.h"
#include "ui/state/list_scroll_state.h"

#include <functional>
#include <set>
#include <vector>

namespace quintfell {

class JournalEntryItem;

// A raid on the player's home. An entry never changes.
struct JournalEntry {
    UserId enemyId = 0;   // 0 for a bot
    double timestamp = 0; // in milliseconds since 1970
    bool isKilledCat = false;
    bool isStoleFish = false;
    std::function<void()> revenge;
    const JournalEntryItem* source = nullptr; // kept alive by `revenge`; null for a made-up entry
};

// The raids of others on the player's home, the earliest first.
class Journal {
public:
    const std::vector<JournalEntry>& entries() const;
    ListScrollState& scroll() { return m_scroll; }

    // Fires for new entries. When an entry is removed, only the length of the scroll state changes.
    IObservable& changed() { return m_changed; }

    void addEntry(JournalEntryItem& item);
    void removeEntry(const JournalEntryItem& item);
    void debug_addEntries(const std::vector<JournalEntry>& entries) { append(entries); }

private:
    void append(const std::vector<JournalEntry>& entries);

    // Sorted only when they are read, because a log-in may bring thousands of entries.
    mutable std::vector<JournalEntry> m_entries;
    mutable bool m_isInOrder = true;
    std::set<const JournalEntryItem*> m_sources;
    ListScrollState m_scroll;
    Signal m_changed;
};

} // namespace quintfell
