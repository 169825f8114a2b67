#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/value.h"

#include <string_view>

namespace quintfell {

// Told of each key that is asked of a description through an archive, with the node that was asked. A check of the
// content builds all that is described, and what nobody has asked for by then is a key that nobody reads.
Callbacks<const Value&, std::string_view>& debug_askedKeys();

} // namespace quintfell
