#include "core/events/callbacks.h"

#include <algorithm>
#include <vector>

namespace quintfell {

// A callback that ends leaves an empty place. Empty places are only removed at the next call or when there are many, so
// that ending thousands of callbacks one by one is quick.
struct CallbackList::State final : Subscription::Source {
    struct Place {
        bool isEnded() const { return !entry || entry->id == ENDED; }

        std::uint64_t id;
        std::unique_ptr<Entry> entry;
    };

    std::vector<Place> places; // in the order of adding, so the ids are sorted
    std::size_t ended = 0;     // the number of empty places
    std::uint64_t lastId = 0;
    int depth = 0;

    static auto* find(auto& places, std::uint64_t id) {
        const auto place = std::ranges::lower_bound(places, id, {}, &Place::id);
        return place != places.end() && place->id == id && !place->isEnded() ? &*place : nullptr;
    }

    // Destroying a callback may end other subscriptions of this list, so that is the last step.
    void end(std::uint64_t id) override {
        Place* place = find(places, id);
        if (!place)
            return;
        place->entry->id = ENDED;
        ++ended;
        if (depth != 0)
            return;
        const std::unique_ptr<Entry> gone = std::move(place->entry);
        if (ended > places.size() / 2)
            sweep();
    }

    bool holds(std::uint64_t id) const override { return find(places, id) != nullptr; }

    void close() {
        for (const Place& place : places)
            if (place.entry)
                place.entry->id = ENDED;
        ended = places.size();
        sweep();
    }

    std::size_t beginCall() {
        sweep();
        ++depth;
        return places.size();
    }

    void endCall() {
        --depth;
        sweep();
    }

private:
    void sweep() {
        if (ended != 0 && depth == 0)
            takeOutEnded();
    }

    void takeOutEnded() {
        ended = 0;
        std::vector<std::unique_ptr<Entry>> gone;
        std::size_t kept = 0;
        for (Place& place : places)
            if (!place.isEnded())
                std::swap(places[kept++], place);
            else if (place.entry)
                gone.push_back(std::move(place.entry));
        places.resize(kept);
    }
};

CallbackList::Calling::Calling(std::shared_ptr<State> state)
    : m_called(std::move(state)), m_count(m_called->beginCall()) {}

CallbackList::Calling::~Calling() {
    m_called->endCall();
}

const CallbackList::Entry& CallbackList::Calling::operator[](std::size_t index) const {
    return *m_called->places[index].entry;
}

CallbackList::~CallbackList() {
    if (m_state)
        m_state->close();
}

std::size_t CallbackList::size() const {
    return m_state ? m_state->places.size() - m_state->ended : 0;
}

Subscription CallbackList::addEntry(std::unique_ptr<Entry> entry) {
    if (!m_state)
        m_state = std::make_shared<State>();
    const std::uint64_t id = ++m_state->lastId;
    entry->id = id;
    m_state->places.push_back({id, std::move(entry)});
    return {m_state, id};
}

} // namespace quintfell
