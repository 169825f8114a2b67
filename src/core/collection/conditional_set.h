#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"
#include "core/random/random.h"

#include <algorithm>
#include <vector>

namespace quintfell {

// The objects that qualify for something right now, such as the boxes that can be stolen. Objects belong to others.
template <class T>
class ConditionalSet {
public:
    // Tells that the set became empty or stopped being so.
    IObservable& hasAnyChanged() { return m_hasAnyChanged; }
    IObservable& entriesCountChanged() { return m_entriesCountChanged; }
    bool hasAny() const { return !m_entries.empty(); }
    int entriesCount() const { return static_cast<int>(m_entries.size()); }

    // Equal seeds pick equally from equal sets. Without a seed it is a matter of luck.
    T* getRandomOrNull(std::uint32_t seed = 0) const {
        if (m_entries.empty())
            return nullptr;
        const int index = seed != 0 ? RandomUtils::rangeBySeed(seed, 0, entriesCount())
                                    : static_cast<int>(RandomUtils::numberRange(0, entriesCount()));
        return m_entries[index].get();
    }

    // Puts the object in or takes it out. The answer is the count afterwards.
    int update(const Ref<T>& object, bool isAvailable) {
        const auto place = std::find(m_entries.begin(), m_entries.end(), object);
        const int before = entriesCount();
        if (isAvailable && place == m_entries.end())
            m_entries.push_back(object);
        else if (!isAvailable && place != m_entries.end())
            m_entries.erase(place);
        const int count = entriesCount();
        if (count != before)
            m_entriesCountChanged.dispatch();
        if (count != before && (count == 0 || before == 0))
            m_hasAnyChanged.dispatch();
        return count;
    }

private:
    std::vector<Ref<T>> m_entries;
    Signal m_hasAnyChanged;
    Signal m_entriesCountChanged;
};

} // namespace quintfell
