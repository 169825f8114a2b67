#pragma once

#include "core/math/geometry.h"

#include <cmath>

namespace quintfell {

// The place of something above a widget, relative to the widget. It is scaled together with the widget.
struct WidgetOffset {
    Point point() const { return {std::trunc(offset.x * scale), std::trunc(offset.y * scale)}; }

    Point offset;
    double scale = 1;
};

} // namespace quintfell
