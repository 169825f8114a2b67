#pragma once

#include "core/events/named_signals.h"

#include <map>
#include <set>
#include <string>
#include <string_view>

namespace quintfell {

// Named flags, each of which is set while it has at least one owner. The signal of the same name fires when the first
// owner sets the flag and when the last one clears it.
class Flags {
public:
    // The signals must outlive the flags.
    explicit Flags(NamedSignals& signals) : m_signals(signals) {}

    bool isSet(std::string_view name) const { return m_owners.contains(name); }
    IObservable& changed(std::string_view name) { return m_signals.observable(name); }

    // The owner's address only tells owners apart and is never followed.
    void setFlag(std::string_view name, const void* owner);
    void unsetFlag(std::string_view name, const void* owner);

private:
    NamedSignals& m_signals;
    std::map<std::string, std::set<const void*>, std::less<>> m_owners;
};

} // namespace quintfell
