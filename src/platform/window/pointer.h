#pragma once

#include "core/math/geometry.h"

namespace quintfell {

enum class PointerPhase {
    HOVER, // moves without being pressed; fingers can't
    BEGAN,
    MOVED,
    ENDED,
    GONE, // left the window, or a press was broken off
};

// What one finger or the mouse did, in pixels of the window.
struct Pointer {
    static constexpr int MOUSE = 0;

    int id = MOUSE; // stays with a finger until it is lifted
    PointerPhase phase = PointerPhase::HOVER;
    Point place;
    Point previous;

    friend bool operator==(const Pointer&, const Pointer&) = default;
};

// Whether nothing lies under the pointer any more: a lifted finger hovers over nothing.
inline bool hasLeft(const Pointer& pointer) {
    return pointer.phase == PointerPhase::GONE ||
           (pointer.phase == PointerPhase::ENDED && pointer.id != Pointer::MOUSE);
}

} // namespace quintfell
