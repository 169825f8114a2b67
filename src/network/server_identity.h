#pragma once

#include "core/crypto/rsa_key.h"

namespace quintfell {

// What client and server must agree on before any session. Only the server's key includes the private half.
struct ServerIdentity {
    RsaKey key;
    std::uint32_t frameCheckMask;
};

} // namespace quintfell
