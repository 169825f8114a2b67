#pragma once

#include "core/events/subscription.h"
#include "platform/services/random_token.h"

#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// Gives the device an identifier. It is the only key of a player's account, so it is random and never logged: a desktop
// has no number of its own that others can't know. Whoever asks keeps the answer.
//
// The store's advertising identifier is another one, which the device may give and the player may change. On a desktop
// it is made up for each run.
class DeviceId {
public:
    // What a test makes go wrong.
    struct Trouble {
        bool isSilent = false;
        std::optional<std::string> advertisingAnswer; // in place of the device's own
    };

    bool isSupported() const { return true; }

    // Empty while there is none yet.
    std::string getDeviceID() const { return trouble.isSilent ? std::string() : randomToken(); }

    // Is answered on a later turn. What goes wrong then leaves the identifier that was there.
    void requestAdvertisingId();
    const std::optional<std::string>& getAdvertisingID() const { return m_advertisingId; }

    // Whether the last answer brought an identifier, and whether the player wants no tracking by it.
    bool isSuccess() const { return m_isSuccess; }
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
