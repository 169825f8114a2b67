#pragma once

#include "ui/container/control_panel.h"
#include "ui/container/ui_sized_base.h"

namespace quintfell {

// "ui/rect": a panel. Its size comes from its description, from a named size or from a link.
class UIRect final : public UISizedBase {
public:
    explicit UIRect(const Archive& archive);

    // Accepts a size, a colour, and another description of the panel.
    void update(const UIData& data) override;

private:
    Size measure() const override { return sizeOf(m_panel.bounds()); }
    void resize(Size size) override;

    ControlPanel m_panel;
    Value m_pushedLook;
};

} // namespace quintfell
