#pragma once

#include "core/events/callbacks.h"
#include "core/events/pending_calls.h"
#include "core/events/signal.h"

#include <string>

namespace quintfell {

// The phone's push service, on a desktop: every registration is granted a random token, and no notification comes.
class PushExtension {
public:
    // What a test makes go wrong.
    struct Trouble {
        bool isUnsupported = false;
        bool refuses = false;
    };

    bool isSupported() const { return !trouble.isUnsupported; }

    // Is answered on a later turn, by a token or a refusal.
    void registerDevice();
    int registrations() const { return m_registrations; }

    [[nodiscard]] Subscription onToken(std::function<void(const std::string&)> callback) {
        return m_granted.add(std::move(callback));
    }

    IObservable& refused() { return m_refused; }

    Signal receivedInForeground;
    Signal receivedInBackground; // and the player came back by it
    Trouble trouble;

private:
    void answer();

    int m_registrations = 0;
    Callbacks<const std::string&> m_granted;
    Signal m_refused;
    PendingCalls m_answers;
};

} // namespace quintfell
