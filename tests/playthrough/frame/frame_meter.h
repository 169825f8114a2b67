#pragma once

#include "core/events/subscription.h"
#include "graphics/tree_painter.h"

#include <functional>
#include <optional>
#include <string>

namespace quintfell {

class Root;

// With QUINTFELL_LONG_FRAMES=milliseconds it prints the frames of a story that take this thread's processor longer.
// All counts from the beginning of one frame to that of the next: input, the game's tick, the tree's way into
// triangles, and what the device loop serves. The driver's long calls, the sandbox's web service and its rules
// don't count. A story waits for the Worker where the game would go on, so what comes back after a frame's real time
// counts as a further frame.
class FrameMeter {
public:
    FrameMeter();

    void measure(const std::function<void()>& wholeFrame);

    // For work within a frame that is not the game's.
    static void leaveOut(const std::function<void()>& work);

    // The game's part of a frame. Its triangles are not sent off.
    void play(Root& root);

    // What the story waited for last, by which a long frame is found again.
    std::string scene = "the start";

private:
    void beginFrame();
    void endFrame() const;

    std::optional<double> m_limit;
    double m_begin = 0;  // of this frame, in counted milliseconds
    double m_played = 0; // of them
    TreePainter m_painter;
    Subscription m_frameOver;
};

} // namespace quintfell
