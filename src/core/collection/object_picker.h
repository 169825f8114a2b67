#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <algorithm>
#include <vector>

namespace quintfell {

// How the current candidate of a picker was reached: by a step, or in some other way.
enum class SwitchDirection { NONE, PREV, NEXT };

// Candidates in the order of their arrival, with a current one that the player steps through, such as the cats that can
// be merged with another. There is a current one as long as there is any. Objects belong to others.
template <class T>
class ObjectPicker {
public:
    IObservable& changed() { return m_changed; }
    T* currentOrNull() const { return m_current < 0 ? nullptr : m_candidates[m_current].get(); }
    int indexOfCurrent() const { return m_current; }
    SwitchDirection lastSwitchDir() const { return m_lastSwitchDir; }
    int length() const { return static_cast<int>(m_candidates.size()); }

    bool canSelectNext() const { return m_current + 1 < length(); }
    bool canSelectPrev() const { return m_current > 0; }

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
        if (find(object) < 0)
            m_candidates.push_back(object);
        m_current = std::max(m_current, 0);
        m_changed.dispatch();
    }

    // The one after a removed current candidate follows it, or the one before when it was the last. False when the
    // object was no candidate.
    bool removeObject(const Ref<T>& object) {
        const int index = find(object);
        if (index < 0)
            return false;
        m_candidates.erase(m_candidates.begin() + index);
        if (index == m_current)
            m_lastSwitchDir = SwitchDirection::NONE;
        if (index < m_current || m_current == length())
            --m_current;
        m_changed.dispatch();
        return true;
    }

private:
    int find(const Ref<T>& object) const {
        const auto place = std::find(m_candidates.begin(), m_candidates.end(), object);
        return place != m_candidates.end() ? static_cast<int>(place - m_candidates.begin()) : -1;
    }

    void select(int index, SwitchDirection direction) {
        m_current = index;
        m_lastSwitchDir = direction;
        m_changed.dispatch();
    }

    std::vector<Ref<T>> m_candidates;
    int m_current = -1;
    SwitchDirection m_lastSwitchDir = SwitchDirection::NONE;
    Signal m_changed;
};

} // namespace quintfell
