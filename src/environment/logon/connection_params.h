#pragma once

#include "network/inet_addr.h"

#include <string>

namespace quintfell {

// Where the game server is and what lets the player in. The token is never logged.
struct ConnectionParams {
    InetAddr addr; // always valid
    std::string loginToken;
};

} // namespace quintfell
