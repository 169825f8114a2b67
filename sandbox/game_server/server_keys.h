#pragma once

#include "network/server_identity.h"

#include <filesystem>

namespace quintfell {

// The server's key pair and frame check mask. They are made at the first start and kept in a store that only their user
// may read.
ServerIdentity keepServerIdentity(const std::filesystem::path& folder);

} // namespace quintfell
