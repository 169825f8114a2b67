/*
 * Copies a requested size into a layout format, leaving out an axis that is NOT_SET or already
 * nearly equal.
 */
#include "ui/link/ui_data.h"

#include "core/math/math_utils.h"

namespace quintfell {

static bool applyLength(double asked, double& fixed) {
    if (asked == UISize::NOT_SET || MathUtils::eqWithEps(asked, fixed))
        return false;
    fixed = asked;
    return true;
}

bool UISize::apply(LayoutItemFormat& format) const {
    const bool widthChanged = applyLength(width, format.m_userWidth);
    // The call stands first, so that a changed width can't short-circuit it.
    return applyLength(height, format.m_userHeight) || widthChanged;
}

} // namespace quintfell
