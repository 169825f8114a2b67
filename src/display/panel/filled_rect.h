#pragma once

#include "core/scripts/with_alpha.h"
#include "graphics/display_node.h"

namespace quintfell {

// A rectangle in one colour, for faders and letterbox bars.
class FilledRect : public DisplayNode, public IWithAlpha {
public:
    FilledRect(double width, double height, Color color) : m_width(width), m_height(height), m_color(color) {}

    // Changes only the size.
    void reset(double width, double height);

    void setColor(Color color) { m_color = color; }
    void setAlpha(double alpha) override { DisplayNode::setAlpha(alpha); }
    void setVisible(bool visible) override { DisplayNode::setVisible(visible); }

protected:
    void draw(Painter& painter) const override;

    Rectangle contentBounds() const override { return {0, 0, m_width, m_height}; }

private:
    double m_width;
    double m_height;
    Color m_color;
};

} // namespace quintfell
