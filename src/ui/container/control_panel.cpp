#include "ui/container/control_panel.h"

namespace quintfell {

ControlPanel::ControlPanel(const Archive& control) {
    if (control.hasKey("holePadding"))
        cfg_holePadding = Constraints::create(control.getDesc("holePadding"));
    serialize(control.getDesc("rect"));
}

void ControlPanel::resize(Size size) {
    std::optional<Rectangle> hole;
    if (const auto& rim = cfg_holePadding; rim && rim->across() < size.width && rim->down() < size.height)
        hole = {rim->left, rim->top, size.width - rim->across(), size.height - rim->down()};
    setSize(size.width, size.height, hole);
}

} // namespace quintfell
