#include "core/events/named_signals.h"

namespace quintfell {

IObservable& NamedSignals::observable(std::string_view name) {
    const auto signal = m_signals.find(name);
    return signal != m_signals.end() ? signal->second : m_signals[std::string(name)];
}

void NamedSignals::dispatch(std::string_view name) {
    if (const auto signal = m_signals.find(name); signal != m_signals.end())
        signal->second.dispatch();
}

} // namespace quintfell
