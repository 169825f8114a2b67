#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <map>
#include <string>
#include <string_view>

namespace quintfell {

// Signals by name, for objects that know each other only by a word in a description. A signal exists as soon as it is
// observed.
class NamedSignals : public Referable {
public:
    ~NamedSignals() override { releaseRefs(); }

    // Returns the signal with this name. It lives as long as this object.
    IObservable& observable(std::string_view name);

    [[nodiscard]] Subscription subscribe(std::string_view name, IObservable::Observer observer) {
        return observable(name).addObserver(std::move(observer));
    }

    // Returns whether the signal had any observers.
    bool dispatch(std::string_view name);
    void dispatchAll();

private:
    std::map<std::string, Signal, std::less<>> m_signals;
};

} // namespace quintfell
