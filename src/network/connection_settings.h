#pragma once

#include "network/server_identity.h"

#include <chrono>

namespace quintfell {

class LocalStorage;

struct ConnectionSettings {
    ServerIdentity server;

    // The ports that are tried in this order when the requested one doesn't answer. The last one is for web requests.
    std::int32_t defaultPort = 14000;
    std::int32_t fallbackPort = 443;
    std::int32_t httpPort = 80;

    std::chrono::milliseconds echoTimeout{15000};
    std::chrono::milliseconds keepAliveTimeout{23000};

    // A server on this device stores its key and ports here for clients on the same device; the timeouts are not
    // stored. Reading throws DataError if no server has stored anything.
    static ConnectionSettings read(const LocalStorage& storage);
    void write(LocalStorage& storage) const;
};

} // namespace quintfell
