#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"
#include "core/random/random.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace quintfell {

// The objects that qualify for something at the moment, such as the boxes that can be stolen. The set doesn't own its
// objects. An object that was destroyed doesn't count.
template <class T>
class ConditionalSet : public Referable {
public:
    // Fires in update() when the set becomes empty, and when it stops being empty.
    IObservable& hasAnyChanged() { return m_hasAnyChanged; }
    IObservable& entriesCountChanged() { return m_entriesCountChanged; }
    bool hasAny() const { return entriesCount() > 0; }
    int entriesCount() const { return static_cast<int>(living().size()); }

    // Returns a random object, or null if the set is empty. The same seed picks the same object from the same set; with
    // a seed of 0 each call picks anew.
    T* getRandomOrNull(std::uint32_t seed = 0) const {
        const int count = entriesCount();
        if (count == 0)
            return nullptr;
        const int index =
            seed != 0 ? RandomUtils::rangeBySeed(seed, 0, count) : static_cast<int>(RandomUtils::numberRange(0, count));
        return m_entries[index].get();
    }

    // Adds or removes the object, and returns the number of objects afterwards.
    int update(const Ref<T>& object, bool isAvailable) {
        const int before = entriesCount();
        const auto place = std::find(m_entries.begin(), m_entries.end(), object);
        if (isAvailable && place == m_entries.end())
            m_entries.push_back(object);
        else if (!isAvailable && place != m_entries.end())
            m_entries.erase(place);

        // The observers don't know yet of objects that were destroyed since the last update.
        const int count = entriesCount();
        const int told = std::exchange(m_toldCount, count);
        const Ref<ConditionalSet> self = this;
        if (count != before || count != told)
            m_entriesCountChanged.dispatch();
        if (self && ((count > 0) != (before > 0) || (count > 0) != (told > 0)))
            m_hasAnyChanged.dispatch();
        return count;
    }

private:
    const std::vector<Ref<T>>& living() const {
        std::erase(m_entries, Ref<T>());
        return m_entries;
    }

    mutable std::vector<Ref<T>> m_entries;
    int m_toldCount = 0;
    Signal m_hasAnyChanged;
    Signal m_entriesCountChanged;
};

} // namespace quintfell
