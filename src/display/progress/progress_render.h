#pragma once

#include "graphics/display_node.h"
#include "graphics/frame.h"

namespace quintfell {

// How an indicator shows its progress: as a bar, an arrow or a sector.
class IProgressRender : public DisplayNode {
public:
    // A frame without a texture leaves its picture out.
    virtual void setResources(const Frame& begin, const Frame& center, const Frame& end) = 0;

    // Both from 0 to 1.
    virtual void setProgress(double begin, double end) = 0;

    virtual void applyColor(Color color) = 0;

    // What it may take up at any progress, in its own coordinates.
    virtual Rectangle bounds() const = 0;
};

} // namespace quintfell
