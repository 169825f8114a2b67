#pragma once

#include "graphics/display_node.h"
#include "graphics/frame.h"

namespace quintfell {

class Archive;

// How an indicator shows its progress: as a bar, an arrow or a sector.
class IProgressRender : public DisplayNode {
public:
    // Takes from the description what is said there of this way of showing it.
    virtual void serialize(const Archive& description) = 0;

    // A frame without a texture leaves its picture out.
    virtual void setResources(const Frame& begin, const Frame& center, const Frame& end) = 0;

    // Both from 0 to 1.
    virtual void setProgress(double begin, double end) = 0;

    // The room that it has; 0 leaves a side to its pictures.
    virtual void setSize(double width, double height) = 0;

    // The angles between which it turns or opens, in degrees. Bars have none, and say so in the log.
    virtual void setRange(double min, double max) = 0;

    virtual Color color() const = 0;
    virtual void applyColor(Color color) = 0;

    // What it may take up at any progress, in its own coordinates.
    virtual Rectangle bounds() const = 0;
};

} // namespace quintfell
