#pragma once

#include "ui/control/ui_control_base.h"

namespace quintfell {

class IVisual;

// A control that has the size of its content. Pictures and texts may load at any time, so it asks for a new arrangement
// whenever its size has changed.
class UILeafBase : public UIControlBase {
public:
    UILeafBase(const Archive& archive, Color debugColor) : UIControlBase(archive), m_debugColor(debugColor) {}

    void arrange() override;

protected:
    virtual Size measure() const = 0;

    static Size sizeOf(const Rectangle& bounds) { return {bounds.width, bounds.height}; }
    static Size roundedUp(const Rectangle& bounds) { return {std::ceil(bounds.width), std::ceil(bounds.height)}; }

    // Shows the visual, and follows its changes in place of the previous one's.
    void present(IVisual& visual);

    // Asks for an arrangement if the size has changed since the last one.
    void checkSize();

    Size measuredSize() const { return {format().m_width, format().m_height}; }
    Color debugColor() const final { return m_debugColor; }

private:
    Color m_debugColor;
    Subscription m_visualUpdated;
};

} // namespace quintfell
