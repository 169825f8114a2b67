#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

namespace quintfell {

// Holds the selected object, such as the selected cat at home, or nothing. It doesn't own the object.
template <class T>
class ObjectSelection {
public:
    IObservable& changed() { return m_changed; }
    T* objectOrNull() const { return m_object.get(); }

    void select(Ref<T> object) {
        if (object == m_object)
            return;
        m_object = std::move(object);
        m_changed.dispatch();
    }

    void reset() { select(nullptr); }

    // Call this whenever an object that could be selected has changed.
    void trackUpdate(const Ref<T>& object, bool isSelectable) {
        if (!object || object != m_object)
            return;
        if (isSelectable)
            m_changed.dispatch();
        else
            reset();
    }

private:
    Ref<T> m_object;
    Signal m_changed;
};

} // namespace quintfell
