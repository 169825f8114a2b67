#pragma once

#include "display/text/text_field.h"
#include "graphics/tree_painter.h"

#include <cstdint>

namespace quintfell {

// Shows a developer, in the corner of the screen, how much the game draws and how often.
class StatsView : public DisplayNode {
public:
    StatsView();

    // Once a frame; the numbers change once a second.
    void tick(const TreePainter& painter);

private:
    QuadBatch m_ground;
    TextField m_text;
    std::int64_t m_begin = 0;
    int m_frames = 0;
};

} // namespace quintfell
