#include "resources/compiled_in_pack.h"

namespace quintfell {

// A definition among the program's own sources takes the place of this one.
[[gnu::weak]] std::span<const std::uint8_t> compiledInPack() {
    return {};
}

} // namespace quintfell
