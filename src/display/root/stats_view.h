#pragma once

#include "display/text/text_field.h"
#include "graphics/tree_painter.h"

#include <cstdint>

namespace quintfell {

// Shows developers the frame rate and the amount of drawing, in the corner of the screen.
class StatsView : public DisplayNode {
public:
    StatsView();

    // Call this once a frame. The numbers are updated once a second.
    void tick(const TreePainter& painter);

private:
    QuadBatch m_ground;
    TextField m_text;
    std::int64_t m_begin = 0;
    int m_frames = 0;
};

} // namespace quintfell
