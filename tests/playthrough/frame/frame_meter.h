#pragma once

#include "graphics/tree_painter.h"

#include <optional>
#include <string>

namespace quintfell {

class Root;

// Plays a story's frames. With QUINTFELL_LONG_FRAMES=milliseconds it prints those that take this thread's processor
// longer: the game's tick and the tree's way into triangles, which are not sent off.
class FrameMeter {
public:
    FrameMeter();

    void frame(Root& root);

    // What the story waited for last, by which a long frame is found again.
    std::string scene = "the start";

private:
    std::optional<double> m_limit;
    TreePainter m_painter;
};

} // namespace quintfell
