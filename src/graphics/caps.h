#pragma once

#include <cstdint>
#include <limits>

namespace quintfell {

// What the device can do, as far as drawing, touch and loading care. Given once at the start; until then lengths are
// not numbers, so that nothing is greater than them.
struct Caps {
    static constexpr std::int64_t MAX_ATLAS_MEMORY_LIMIT = 7 * 2048 * 2048; // pixels
    static constexpr std::int64_t EMULATE_HOVER_DELAY_MS = 800;

    // Whether packs that may give up the data of their file do so. Those that must do in any case.
    static constexpr bool forceUnloadingPackFiles = false;

    // For authors: texts that are made while it is true stand out where they don't fit into their box.
    static inline bool highlightTextThatDoesntFit = false;

    static void init(const Caps& caps);
    static const Caps& device();

    double screenDpi = std::numeric_limits<double>::quiet_NaN();
    double width = std::numeric_limits<double>::quiet_NaN(); // of the screen, in stage units
    double height = std::numeric_limits<double>::quiet_NaN();
    bool canPlayStreamVideo = false;
    bool emulateHover = false; // the pointer can't hover, so a long press does
    bool canLoadPacksConcurrently = false;

    // A press that moves further than this along an axis is a drag...
    double dragEpsilon() const { return 0.05 * screenDpi; }

    // ...and one that moves further than this is no click any more.
    double dragClickDisableEpsilon() const { return 2 * dragEpsilon(); }
};

} // namespace quintfell
