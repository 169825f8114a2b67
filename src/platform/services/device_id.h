#pragma once

#include "platform/services/random_token.h"

namespace quintfell {

// Gives the device an identifier. It is the only key of a player's account, so it is random and never logged: a desktop
// has no number of its own that others can't know. Whoever asks keeps the answer.
class DeviceId {
public:
    // What a test makes go wrong.
    struct Trouble {
        bool isSilent = false;
    };

    // Empty while there is none yet.
    std::string getDeviceID() const { return trouble.isSilent ? std::string() : randomToken(); }

    Trouble trouble;
};

} // namespace quintfell
