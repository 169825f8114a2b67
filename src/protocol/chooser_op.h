#pragma once

#include "core/text/enum_names.h"

#include <cstdint>

namespace quintfell {

// Decides when an entry in the chooser of an item descriptor applies. The client doesn't evaluate ByLinkedType: it logs
// an error, and the entry doesn't apply.
enum class ChooserOp : std::int32_t {
    Absolute = 1,
    ByTarget = 2,
    ByLinkedType = 3,
};
extern const EnumNames<ChooserOp> CHOOSER_OP_NAMES;

} // namespace quintfell
