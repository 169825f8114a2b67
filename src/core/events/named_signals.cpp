#include "core/events/named_signals.h"

#include <vector>

namespace quintfell {

IObservable& NamedSignals::observable(std::string_view name) {
    const auto signal = m_signals.find(name);
    return signal != m_signals.end() ? signal->second : m_signals[std::string(name)];
}

bool NamedSignals::dispatch(std::string_view name) {
    const auto signal = m_signals.find(name);
    if (signal == m_signals.end() || !signal->second.hasObservers())
        return false;
    signal->second.dispatch();
    return true;
}

void NamedSignals::dispatchAll() {
    std::vector<Signal*> present;
    for (auto& [name, signal] : m_signals)
        present.push_back(&signal);
    const Ref<NamedSignals> self = this;
    for (Signal* signal : present)
        if (self)
            signal->dispatch();
}

} // namespace quintfell
