#pragma once

#include "core/math/geometry.h"
#include "platform/window/keystroke.h"

#include <string_view>

namespace quintfell {

// Simulates the player's input. The window receives it at its next poll() like real input. For tests and for running
// without a screen. Places are in pixels.
class SyntheticInput {
public:
    static void hover(Point place);
    static void press(Point place);
    static void drag(Point place);
    static void release(Point place);
    static void leave();

    // The first finger is 0.
    static void putFinger(int finger, Point place);
    static void moveFinger(int finger, Point place);
    static void liftFinger(int finger, Point place);

    static void wheel(double lines);
    static void key(const Keystroke& keystroke);
    static void type(std::string_view text);

    static void resize(Size size);
    static void minimise();
    static void restore();
    static void exit();
};

} // namespace quintfell
