#include "resources/compiled_in_pack.h"

namespace quintfell {

// The program can replace this definition by its own.
[[gnu::weak]] std::span<const std::uint8_t> compiledInPack() {
    return {};
}

} // namespace quintfell
