#pragma once

#include "core/events/named_signals.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

namespace quintfell {

// Named switches that are on while anybody holds them. The named signal of the same name fires when the first owner
// sets a flag and when the last one lets it go.
class Flags {
public:
    // The signals must outlive the flags.
    explicit Flags(NamedSignals& signals) : m_signals(signals) {}

    bool isSet(std::string_view name) const { return m_owners.contains(name); }
    IObservable& changed(std::string_view name) { return m_signals.observable(name); }

    // Owners are only told apart, never reached.
    void setFlag(std::string_view name, const void* owner);
    void unsetFlag(std::string_view name, const void* owner);

private:
    NamedSignals& m_signals;
    std::map<std::string, std::set<const void*>, std::less<>> m_owners;
};

} // namespace quintfell
