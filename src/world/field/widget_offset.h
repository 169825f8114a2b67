#pragma once

#include "core/math/geometry.h"

#include <cmath>

namespace quintfell {

// Where something hangs over a widget that may be drawn larger or smaller.
struct WidgetOffset {
    Point point() const { return {std::trunc(offset.x * scale), std::trunc(offset.y * scale)}; }

    Point offset;
    double scale = 1;
};

} // namespace quintfell
