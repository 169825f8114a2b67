#include "core/events/callbacks.h"

#include <algorithm>
#include <vector>

namespace quintfell {

struct CallbackList::State final : Subscription::Source {
    std::vector<std::unique_ptr<Entry>> entries;
    std::uint64_t lastId = 0;
    int depth = 0;
    bool hasEnded = false;

    void end(std::uint64_t id) override {
        const auto entry = find(id);
        if (entry != entries.end()) {
            (*entry)->id = ENDED;
            hasEnded = true;
        }
        sweep();
    }

    bool holds(std::uint64_t id) const override { return find(id) != entries.end(); }

    void close() {
        for (const auto& entry : entries)
            entry->id = ENDED;
        hasEnded = !entries.empty();
        sweep();
    }

    // What a callback holds may end further subscriptions of this list when it goes, so it goes last.
    void sweep() {
        if (depth != 0 || !std::exchange(hasEnded, false))
            return;
        std::vector<std::unique_ptr<Entry>> ended;
        std::size_t kept = 0;
        for (auto& entry : entries)
            if (entry->id == ENDED)
                ended.push_back(std::move(entry));
            else
                std::swap(entries[kept++], entry);
        entries.resize(kept);
    }

private:
    std::vector<std::unique_ptr<Entry>>::const_iterator find(std::uint64_t id) const {
        return std::find_if(entries.begin(), entries.end(), [&](const auto& entry) { return entry->id == id; });
    }
};

CallbackList::Calling::Calling(std::shared_ptr<State> state)
    : m_called(std::move(state)), m_count(m_called->entries.size()) {
    ++m_called->depth;
}

CallbackList::Calling::~Calling() {
    --m_called->depth;
    m_called->sweep();
}

const CallbackList::Entry& CallbackList::Calling::operator[](std::size_t index) const {
    return *m_called->entries[index];
}

CallbackList::~CallbackList() {
    if (m_state)
        m_state->close();
}

std::size_t CallbackList::size() const {
    if (!m_state)
        return 0;
    const auto& entries = m_state->entries;
    return std::count_if(entries.begin(), entries.end(), [](const auto& entry) { return entry->id != ENDED; });
}

Subscription CallbackList::addEntry(std::unique_ptr<Entry> entry) {
    if (!m_state)
        m_state = std::make_shared<State>();
    entry->id = ++m_state->lastId;
    m_state->entries.push_back(std::move(entry));
    return {m_state, m_state->lastId};
}

} // namespace quintfell
