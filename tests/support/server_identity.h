#pragma once

#include "network/server_identity.h"

namespace quintfell {

// Made once for each test program, since that takes its time. The server has the private half, clients have not.
inline const ServerIdentity& serverSide() {
    static const ServerIdentity identity{RsaKey::generate(), 0x5EED1234};
    return identity;
}

inline const ServerIdentity& clientSide() {
    static const ServerIdentity identity{RsaKey::fromModulus(serverSide().key.modulus()), serverSide().frameCheckMask};
    return identity;
}

} // namespace quintfell
