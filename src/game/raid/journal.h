#pragma once

#include "core/events/signal.h"
#include "servermodel/user_id.h"
#include "ui/state/list_scroll_state.h"

#include <functional>
#include <vector>

namespace quintfell {

class JournalEntryItem;

// A raid on the player's home, as it was told first.
struct JournalEntry {
    UserId enemyId = 0;   // 0 for a bot
    double timestamp = 0; // milliseconds since 1970
    bool isKilledCat = false;
    bool isStoleFish = false;
    std::function<void()> revenge;
    const JournalEntryItem* source = nullptr; // kept alive by the revenge; none for a made-up entry
};

// The raids that others have made on the player's home, the earliest first.
class Journal {
public:
    const std::vector<JournalEntry>& entries() const { return m_entries; }
    ListScrollState& scroll() { return m_scroll; }

    // Tells of new entries. That one has gone shows in the length of the scroll state.
    IObservable& changed() { return m_changed; }

    void addEntry(JournalEntryItem& item);
    void removeEntry(const JournalEntryItem& item);
    void debug_addEntries(const std::vector<JournalEntry>& entries) { insert(entries); }

private:
    void insert(const std::vector<JournalEntry>& entries);

    std::vector<JournalEntry> m_entries;
    ListScrollState m_scroll;
    Signal m_changed;
};

} // namespace quintfell
