#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

namespace quintfell {

// Where a list stands that shows its elements through a fixed set of rows. The source of the list owns it, so that it
// outlasts the windows that show the list.
class ListScrollState : public Referable {
public:
    // The first element that is shown.
    int index() const { return m_index; }
    void setIndex(int index);

    // How much of a row is scrolled beyond that, from 0 to 1.
    double phase() const { return m_phase; }
    void setPhase(double phase);

    int length() const { return m_length; }
    void setLength(int length);

    // Whether that row holds an element.
    bool isVisible(int visualIndex) const;

    // Also tells of a new length.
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
