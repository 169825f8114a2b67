#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

namespace quintfell {

// One selected object or none, such as the cat selected at home. Objects belong to others.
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

    // For the owner to call whenever an object that could be selected has changed.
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
