#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

namespace quintfell {

// The scroll position of a list that is shown in a fixed number of rows. The owner of the list owns this too, so that
// the position is kept when a window closes.
class ListScrollState : public Referable {
public:
    // The index of the first visible element.
    int index() const { return m_index; }
    void setIndex(int index);

    // The scrolled part of the first row, from 0 to 1.
    double phase() const { return m_phase; }
    void setPhase(double phase);

    int length() const { return m_length; }

    // If the first visible element no longer exists, the last element takes its place.
    void setLength(int length);

    // True if there is an element at this place of the view. Place 0 is that of the first visible element.
    bool isVisible(int visualIndex) const;

    // Also fires when the length has changed.
    IObservable& indexChanged() { return m_indexChanged; }
    IObservable& phaseChanged() { return m_phaseChanged; }

private:
    int m_index = 0;
    double m_phase = 0;
    int m_length = 0;
    Signal m_indexChanged;
    Signal m_phaseChanged;
};

} // namespace quintfell
