#include "resources/compiled_in_pack.h"

namespace quintfell {

// Alone in its file: a definition among the program's own sources keeps this one out.
std::span<const std::uint8_t> compiledInPack() {
    return {};
}

} // namespace quintfell
