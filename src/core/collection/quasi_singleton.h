#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>
#include <vector>

namespace quintfell {

// Holds an object of which the server keeps exactly one, such as the boss. If there are several for a while, the first
// one counts. This class doesn't own the objects. An object that was destroyed doesn't count.
template <class T>
class QuasiSingleton {
public:
    QuasiSingleton(std::string debugName, bool logsWhenLastRemoved)
        : m_debugName(std::move(debugName)), m_logsWhenLastRemoved(logsWhenLastRemoved) {}

    // Fires when another object counts or none is left, and when the current one has changed.
    IObservable& changed() { return m_changed; }
    T* objectOrNull() const {
        dropEnded();
        return m_objects.empty() ? nullptr : m_objects.front().get();
    }

    // Adds the object. If it is known already, reports that it has changed.
    void updateObject(const Ref<T>& object) {
        dropEnded();
        if (std::find(m_objects.begin(), m_objects.end(), object) == m_objects.end()) {
            m_objects.push_back(object);
            if (m_objects.size() > 1)
                Logger::warning(concat("[QuasiSingleton][", m_debugName, "] multiple instances detected"));
        }
        if (object == m_objects.front())
            m_changed.dispatch();
    }

    void removeObject(const Ref<T>& object) {
        dropEnded();
        const auto place = std::find(m_objects.begin(), m_objects.end(), object);
        if (place == m_objects.end()) {
            Logger::warning(concat("[QuasiSingleton][", m_debugName, "] unknown instance removed"));
            return;
        }
        const bool hasCounted = place == m_objects.begin();
        m_objects.erase(place);
        if (m_objects.empty() && m_logsWhenLastRemoved)
            Logger::debug(concat("[QuasiSingleton][", m_debugName, "] last instance removed"));
        if (hasCounted)
            m_changed.dispatch();
    }

private:
    void dropEnded() const { std::erase(m_objects, Ref<T>()); }

    std::string m_debugName;
    bool m_logsWhenLastRemoved;
    mutable std::vector<Ref<T>> m_objects;
    Signal m_changed;
};

} // namespace quintfell
