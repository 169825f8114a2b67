#pragma once

#include "network/server_identity.h"

namespace quintfell {

// Returns the server's identity with its private key. Generating it is slow, so a test program does this only once.
inline const ServerIdentity& serverSide() {
    static const ServerIdentity identity{RsaKey::generate(), 0x5EED1234};
    return identity;
}

// Returns the identity of the same server as clients know it, with the public key only.
inline const ServerIdentity& clientSide() {
    static const ServerIdentity identity{RsaKey::fromModulus(serverSide().key.modulus()), serverSide().frameCheckMask};
    return identity;
}

} // namespace quintfell
