#pragma once

#include "network/server_identity.h"

#include <filesystem>

namespace quintfell {

// Returns the server's key pair and frame check mask. They are generated at the first start and kept in a store in the
// folder that only its user can read.
ServerIdentity keepServerIdentity(const std::filesystem::path& folder);

} // namespace quintfell
