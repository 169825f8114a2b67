#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <algorithm>
#include <unordered_set>
#include <vector>

namespace quintfell {

// How the current candidate of a picker was reached: by a step, or in some other way.
enum class SwitchDirection { NONE, PREV, NEXT };

// Candidates in the order of their arrival, with a current one that the player steps through, such as the cats that can
// be merged with another. There is a current one as long as there is any. Objects belong to others; one that has
// ended does not count.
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

    // False when the object is no candidate.
    bool selectIfBelongs(const Ref<T>& object) {
        const int index = find(object);
        if (index >= 0 && index != m_current)
            select(index, SwitchDirection::NONE);
        return index >= 0;
    }

    // Adds the object, or tells that a candidate has changed.
    void updateObject(const Ref<T>& object) {
        if (find(object) < 0) {
            m_candidates.push_back(object);
            m_known.insert(object.get());
        }
        m_current = std::max(m_current, 0);
        m_changed.dispatch();
    }

    // The one after a removed current candidate follows it, or the one before when it was the last. False when the
    // object was no candidate.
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
    std::unordered_set<const T*> m_known; // whoever isn't here is no candidate; ended ones may stay
    mutable int m_current = -1;
    SwitchDirection m_lastSwitchDir = SwitchDirection::NONE;
    Signal m_changed;
};

} // namespace quintfell
