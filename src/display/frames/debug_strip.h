#pragma once

#include "display/frames/frame_loader.h"
#include "display/text/text_field.h"
#include "graphics/picture.h"

#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

// For developers: shows all frames of a resource in a row, and below them a single frame with its index.
class DebugStrip : public DisplayNode {
public:
    explicit DebugStrip(std::string_view resId);

    // Changes the single frame by some steps, and continues at the other end of the row.
    void promote(int delta);

    DebugNodeInfo debug_nodeInfo() const { return m_frames.debug_nodeInfo(); }

private:
    void onLoaded();

    std::vector<std::unique_ptr<Picture>> m_row;
    Picture m_single{Frame{}};
    TextField m_index;
    int m_counter = 0;
    FrameLoader m_frames;
};

} // namespace quintfell
