#pragma once

#include "display/panel/tiled_rect.h"
#include "ui/layout/layout_format.h"

#include <optional>

namespace quintfell {

// The panel of a control, which the key "rect" describes. With a "holePadding" only a rim of that width is drawn.
class ControlPanel : public TiledRect {
public:
    explicit ControlPanel(const Archive& control);

    void resize(Size size);

private:
    std::optional<Constraints> cfg_holePadding;
};

} // namespace quintfell
