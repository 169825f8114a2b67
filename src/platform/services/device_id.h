#pragma once

#include "core/events/subscription.h"
#include "platform/services/random_token.h"

#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// Makes an identifier for the device. It is the only key to a player's account, so it is random and never logged. A
// desktop has no number of its own that would be secret. The caller must store the identifier.
//
// The advertising identifier is a different one. On a phone, the device may provide it and the player may change it.
// Here it is made up for each request.
class DeviceId {
public:
    // For tests: simulated failures.
    struct Trouble {
        bool isSilent = false;
        std::optional<std::string> advertisingAnswer; // replaces the device's own answer
    };

    bool isSupported() const { return true; }

    // Returns a new identifier, or an empty text while there is none yet.
    std::string getDeviceID() const { return trouble.isSilent ? std::string() : randomToken(); }

    // Asks for the advertising identifier. The answer arrives in a later turn of the loop. A failure changes
    // nothing but isSuccess().
    void requestAdvertisingId();
    const std::optional<std::string>& getAdvertisingID() const { return m_advertisingId; }

    // False if the last answer reported a failure or couldn't be read.
    bool isSuccess() const { return m_isSuccess; }

    // True if the player doesn't want to be tracked by the advertising identifier.
    bool isAdTrackingLimited() const { return m_isAdTrackingLimited; }

    Trouble trouble;

private:
    void takeAdvertisingAnswer(std::string_view json);

    bool m_isSuccess = true;
    bool m_isAdTrackingLimited = false;
    std::optional<std::string> m_advertisingId;
    Subscription m_answer;
};

} // namespace quintfell
