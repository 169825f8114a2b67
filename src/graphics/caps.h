#pragma once

#include <cstdint>
#include <limits>

namespace quintfell {

// What the device can do, as far as drawing and touch care. Given once at the start; until then lengths are not
// numbers, so that nothing is greater than them.
struct Caps {
    static constexpr std::int64_t MAX_ATLAS_MEMORY_LIMIT = 7 * 2048 * 2048; // pixels
    static constexpr std::int64_t EMULATE_HOVER_DELAY_MS = 800;

    static void init(const Caps& caps);
    static const Caps& device();

    double screenDpi = std::numeric_limits<double>::quiet_NaN();
    bool emulateHover = false; // the pointer can't hover, so a long press does

    // A press that moves further than this along an axis is a drag...
    double dragEpsilon() const { return 0.05 * screenDpi; }

    // ...and one that moves further than this is no click any more.
    double dragClickDisableEpsilon() const { return 2 * dragEpsilon(); }
};

} // namespace quintfell
