#pragma once

#include "graphics/display_node.h"
#include "graphics/frame.h"

namespace quintfell {

class Archive;

// Draws the progress of an indicator as a bar, an arrow or a sector.
class IProgressRender : public DisplayNode {
public:
    // Reads the keys of the description that belong to this kind of indicator.
    virtual void serialize(const Archive& description) = 0;

    // Sets the pictures. Any of the frames may lack a texture.
    virtual void setResources(const Frame& begin, const Frame& center, const Frame& end) = 0;

    // Both values must be from 0 to 1.
    virtual void setProgress(double begin, double end) = 0;

    // Sets the size. If the thickness of a bar or a side of a sector is 0, the pictures decide it. Arrows ignore the
    // size.
    virtual void setSize(double width, double height) = 0;

    // Sets the angles between which an arrow turns or a sector opens, in degrees. Bars only log a warning.
    virtual void setRange(double min, double max) = 0;

    virtual Color color() const = 0;
    virtual void applyColor(Color color) = 0;

    // Returns the box for layouts, in the indicator's own coordinates. It doesn't depend on the progress, so a turned
    // arrow may lie outside it.
    virtual Rectangle bounds() const = 0;
};

} // namespace quintfell
