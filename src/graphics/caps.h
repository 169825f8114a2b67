#pragma once

#include <cstdint>
#include <limits>

namespace quintfell {

// The device's abilities that matter for drawing, touch and loading. They are set once at the start. Until then lengths
// are NaN, so that no comparison with them is true.
struct Caps {
    static constexpr std::int64_t MAX_ATLAS_MEMORY_LIMIT = 7 * 2048 * 2048; // pixels
    static constexpr std::int64_t EMULATE_HOVER_DELAY_MS = 800;

    // Whether packs with the setting "unload: allow" drop their data after loading.
    static constexpr bool forceUnloadingPackFiles = false;

    // For authors: marks texts that don't fit into their box. Only texts that are made while this is true are marked.
    static inline bool highlightTextThatDoesntFit = false;

    static void init(const Caps& caps);
    static const Caps& device();

    double screenDpi = std::numeric_limits<double>::quiet_NaN();
    double width = std::numeric_limits<double>::quiet_NaN(); // the screen's size in stage units
    double height = std::numeric_limits<double>::quiet_NaN();
    bool canPlayStreamVideo = false;
    bool emulateHover = false; // true if there is a touch screen, where a long press counts as hovering too
    bool canLoadPacksConcurrently = false;

    // A press that moves further than this along an axis is a drag.
    double dragEpsilon() const { return 0.05 * screenDpi; }

    // A press that moves further than this in a scrolling area doesn't count as a click any more.
    double dragClickDisableEpsilon() const { return 2 * dragEpsilon(); }
};

} // namespace quintfell
