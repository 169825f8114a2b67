#pragma once

#include "core/math/geometry.h"

namespace quintfell {

enum class PointerPhase {
    HOVER, // moved without being pressed; only possible for a mouse
    BEGAN,
    MOVED,
    ENDED,
    GONE, // left the window, or the press was cancelled
};

// An action of a finger or the mouse. Places are in pixels of the window.
struct Pointer {
    static constexpr int MOUSE = 0;

    int id = MOUSE; // a finger keeps its id until it is lifted
    PointerPhase phase = PointerPhase::HOVER;
    Point place;
    Point previous;

    friend bool operator==(const Pointer&, const Pointer&) = default;
};

// Returns whether the pointer is no longer over anything. That also applies to a lifted finger.
inline bool hasLeft(const Pointer& pointer) {
    return pointer.phase == PointerPhase::GONE ||
           (pointer.phase == PointerPhase::ENDED && pointer.id != Pointer::MOUSE);
}

} // namespace quintfell
