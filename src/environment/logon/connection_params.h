#pragma once

#include "network/inet_addr.h"

#include <string>

namespace quintfell {

// The game server's address and the token for the log-in. The token must never be logged.
struct ConnectionParams {
    InetAddr addr; // always valid
    std::string loginToken;
};

} // namespace quintfell
