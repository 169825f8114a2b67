#pragma once

#include "graphics/tree_painter.h"

#include <functional>
#include <optional>
#include <string>

namespace quintfell {

class Root;

// With QUINTFELL_LONG_FRAMES=milliseconds it prints the frames of a story that take this thread's processor longer.
// All counts from the beginning of one frame to that of the next: input, the game's tick, the tree's way into
// triangles, and what the device loop serves. The driver's copying of pages and the sandbox's web service don't count;
// the sandbox's game server does, for it can't be told apart.
class FrameMeter {
public:
    FrameMeter();

    void measure(const std::function<void()>& wholeFrame);

    // The game's part of a frame. Its triangles are not sent off.
    void play(Root& root);

    // What the story waited for last, by which a long frame is found again.
    std::string scene = "the start";

private:
    std::optional<double> m_limit;
    double m_played = 0; // milliseconds of this frame
    TreePainter m_painter;
};

} // namespace quintfell
