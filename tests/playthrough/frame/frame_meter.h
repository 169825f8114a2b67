#pragma once

#include "core/events/subscription.h"
#include "graphics/tree_painter.h"

#include <functional>
#include <optional>
#include <string>

namespace quintfell {

class Root;

// With QUINTFELL_LONG_FRAMES=milliseconds, prints the frames of a story that take longer than that. Only the processor
// time of this thread counts. A frame's time goes from its beginning to that of the next frame: input, the game's tick,
// turning the node tree into triangles, and what the device loop serves. Long calls of the driver, the sandbox's web
// service and its rules aren't counted. The game would draw its next frames while the Worker is busy, but a story waits
// for the Worker. So if the real time of a frame ends during that wait, the next frame begins here too.
class FrameMeter {
public:
    FrameMeter();

    void measure(const std::function<void()>& wholeFrame);

    // Does work that isn't the game's, without counting its time.
    static void leaveOut(const std::function<void()>& work);

    // Plays the game's part of a frame. Its triangles aren't sent to the GPU.
    void play(Root& root);

    // What the story last waited for. This is printed with a long frame, to show where in the story it is.
    std::string scene = "the start";

private:
    void beginFrame();
    void endFrame() const;

    std::optional<double> m_limit;
    double m_begin = 0;  // when the current frame began, in counted milliseconds
    double m_played = 0; // the counted milliseconds that play() took
    TreePainter m_painter;
    Subscription m_frameOver;
};

} // namespace quintfell
