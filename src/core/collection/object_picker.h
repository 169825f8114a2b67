#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <algorithm>
#include <unordered_set>
#include <vector>

namespace quintfell {

// The step by which a picker reached its current candidate. NONE if it was chosen in another way.
enum class SwitchDirection { NONE, PREV, NEXT };

// A list of candidates through which the player steps, such as the cats that can be merged with another one. One of
// them is the current candidate, unless the list is empty. The picker doesn't own its objects. An object that was
// destroyed doesn't count.
template <class T>
class ObjectPicker {
public:
    IObservable& changed() { return m_changed; }

    T* currentOrNull() const {
        if (m_current >= 0 && !m_candidates[m_current])
            dropEnded();
        return m_current < 0 ? nullptr : m_candidates[m_current].get();
    }

    int indexOfCurrent() const { return length() == 0 ? -1 : m_current; }
    SwitchDirection lastSwitchDir() const { return m_lastSwitchDir; }

    int length() const {
        dropEnded();
        return static_cast<int>(m_candidates.size());
    }

    bool canSelectNext() const { return indexOfCurrent() + 1 < length(); }
    bool canSelectPrev() const { return indexOfCurrent() > 0; }

    void selectNext() {
        if (canSelectNext())
            select(m_current + 1, SwitchDirection::NEXT);
    }

    void selectPrev() {
        if (canSelectPrev())
            select(m_current - 1, SwitchDirection::PREV);
    }

    void selectNextCyclic() {
        if (length() > 1)
            select((m_current + 1) % length(), SwitchDirection::NEXT);
    }

    void selectPrevCyclic() {
        if (length() > 1)
            select((m_current + length() - 1) % length(), SwitchDirection::PREV);
    }

    // Makes the object the current candidate. Returns false if it isn't in the list.
    bool selectIfBelongs(const Ref<T>& object) {
        const int index = find(object);
        if (index >= 0 && index != m_current)
            select(index, SwitchDirection::NONE);
        return index >= 0;
    }

    // Adds the object. If it is in the list already, reports that it has changed.
    void updateObject(const Ref<T>& object) {
        if (find(object) < 0) {
            m_candidates.push_back(object);
            m_known.insert(object.get());
        }
        m_current = std::max(m_current, 0);
        m_changed.dispatch();
    }

    // Removes the object. Returns false if it wasn't in the list. If it was the current candidate, the next one
    // becomes current, or the previous one if there is no next.
    bool removeObject(const Ref<T>& object) {
        const int index = find(object);
        if (index < 0)
            return false;
        if (index == m_current)
            m_lastSwitchDir = SwitchDirection::NONE;
        m_known.erase(object.get());
        drop(index);
        m_changed.dispatch();
        return true;
    }

private:
    void drop(int index) const {
        m_candidates.erase(m_candidates.begin() + index);
        if (index < m_current || m_current == std::ssize(m_candidates))
            --m_current;
    }

    void dropEnded() const {
        for (auto index = static_cast<int>(m_candidates.size()); index-- > 0;)
            if (!m_candidates[index])
                drop(index);
    }

    int find(const Ref<T>& object) const {
        if (!m_known.contains(object.get()))
            return -1;
        dropEnded();
        const auto place = std::find(m_candidates.begin(), m_candidates.end(), object);
        return place != m_candidates.end() ? static_cast<int>(place - m_candidates.begin()) : -1;
    }

    void select(int index, SwitchDirection direction) {
        m_current = index;
        m_lastSwitchDir = direction;
        m_changed.dispatch();
    }

    mutable std::vector<Ref<T>> m_candidates;
    std::unordered_set<const T*> m_known; // all candidates, for a quick check; may also hold destroyed ones
    mutable int m_current = -1;
    SwitchDirection m_lastSwitchDir = SwitchDirection::NONE;
    Signal m_changed;
};

} // namespace quintfell
