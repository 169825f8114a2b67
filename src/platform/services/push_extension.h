#pragma once

#include "core/events/callbacks.h"
#include "core/events/pending_calls.h"
#include "core/events/signal.h"

#include <string>

namespace quintfell {

// The stand-in for the phone's push service. Every registration gets a random token, but no notification ever comes.
class PushExtension {
public:
    // For tests: simulated failures.
    struct Trouble {
        bool isUnsupported = false;
        bool refuses = false;
    };

    bool isSupported() const { return !trouble.isUnsupported; }

    // Registers the device. The answer, a token or a refusal, arrives in a later turn of the loop.
    void registerDevice();
    int registrations() const { return m_registrations; }

    [[nodiscard]] Subscription onToken(std::function<void(const std::string&)> callback) {
        return m_granted.add(std::move(callback));
    }

    IObservable& refused() { return m_refused; }

    Signal receivedInForeground;
    Signal receivedInBackground; // fires when a notification has brought the player back to the game
    Trouble trouble;

private:
    void answer();

    int m_registrations = 0;
    Callbacks<const std::string&> m_granted;
    Signal m_refused;
    PendingCalls m_answers;
};

} // namespace quintfell
