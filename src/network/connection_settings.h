#pragma once

#include "network/server_identity.h"

#include <chrono>

namespace quintfell {

class LocalStorage;

struct ConnectionSettings {
    ServerIdentity server;

    // Tried one after the other when the requested port doesn't answer; the last one by web requests.
    std::int32_t defaultPort = 14000;
    std::int32_t fallbackPort = 443;
    std::int32_t httpPort = 80;

    std::chrono::milliseconds echoTimeout{15000};
    std::chrono::milliseconds keepAliveTimeout{23000};

    // A server on this device writes down how to reach it, and its clients read that. The times are not part of it.
    // Reading throws DataError where no server has written.
    static ConnectionSettings read(const LocalStorage& storage);
    void write(LocalStorage& storage) const;
};

} // namespace quintfell
