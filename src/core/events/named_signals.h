#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <map>
#include <string>
#include <string_view>

namespace quintfell {

// Signals for those who know each other only by a word, such as the elements of a description. A name needs no
// announcement: it exists as soon as somebody observes it.
class NamedSignals : public Referable {
public:
    ~NamedSignals() override { releaseRefs(); }

    // The signal of one name. It lives as long as this object.
    IObservable& observable(std::string_view name);

    [[nodiscard]] Subscription subscribe(std::string_view name, IObservable::Observer observer) {
        return observable(name).addObserver(std::move(observer));
    }

    // Answers whether anybody heard it.
    bool dispatch(std::string_view name);
    void dispatchAll();

private:
    std::map<std::string, Signal, std::less<>> m_signals;
};

} // namespace quintfell
