#pragma once

#include "ui/control/ui_control_base.h"

namespace quintfell {

class IVisual;

// A control that is as large as what it shows. Pictures and texts come in their own time, so it asks for an arrangement
// whenever that has changed its size.
class UILeafBase : public UIControlBase {
public:
    UILeafBase(const Archive& archive, Color debugColor) : UIControlBase(archive), m_debugColor(debugColor) {}

    void arrange() override;

protected:
    virtual Size measure() const = 0;

    static Size sizeOf(const Rectangle& bounds) { return {bounds.width, bounds.height}; }
    static Size roundedUp(const Rectangle& bounds) { return {std::ceil(bounds.width), std::ceil(bounds.height)}; }

    // Attaches the visual, and listens to it in place of the one before.
    void present(IVisual& visual);

    // Asks for an arrangement unless the size is what it was at the last one.
    void checkSize();

    Size measuredSize() const { return {format().m_width, format().m_height}; }
    Color debugColor() const final { return m_debugColor; }

private:
    Color m_debugColor;
    Subscription m_visualUpdated;
};

} // namespace quintfell
