#pragma once

#include "core/crypto/rsa_key.h"

namespace quintfell {

// What both ends of every session share beforehand. The server's key has its private half, the client's has not.
struct ServerIdentity {
    RsaKey key;
    std::uint32_t frameCheckMask;
};

} // namespace quintfell
