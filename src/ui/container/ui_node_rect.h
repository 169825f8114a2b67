#pragma once

#include "ui/container/control_panel.h"
#include "ui/control/ui_node_base.h"

namespace quintfell {

// "ui/noderect": a group of controls on a panel that grows with them.
class UINodeRect final : public UINodeBase {
public:
    explicit UINodeRect(const Archive& archive);

    void arrange() override;

    // Also accepts the colour of the panel.
    void update(const UIData& data) override;

private:
    void drawDebug(QuadBatch& canvas) const override;
    Color debugColor() const override { return 0xFF8000; }

    Point cfg_offset;
    Size cfg_extra;
    Point cfg_shareBefore; // the part of the free space to the left of the panel and above it
    ControlPanel m_panel;
    Point m_panelPlace;
    Subscription m_panelUpdated;
};

} // namespace quintfell
