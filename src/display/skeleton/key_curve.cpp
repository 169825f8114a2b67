#include "display/skeleton/key_curve.h"

#include <algorithm>

namespace quintfell {

KeyCurve KeyCurve::stepped() {
    KeyCurve curve;
    curve.m_kind = Kind::STEPPED;
    return curve;
}

// Limits the control points to the time between the keys, because time can't run backwards.
KeyCurve KeyCurve::bezier(float x1, float y1, float x2, float y2) {
    KeyCurve curve;
    curve.m_kind = Kind::BEZIER;
    curve.m_x1 = std::clamp(x1, 0.f, 1.f);
    curve.m_y1 = y1;
    curve.m_x2 = std::clamp(x2, 0.f, 1.f);
    curve.m_y2 = y2;
    return curve;
}

// Returns one coordinate of a point on the curve.
static float along(float point, float control1, float control2) {
    const float rest = 1 - point;
    return 3 * rest * rest * point * control1 + 3 * rest * point * point * control2 + point * point * point;
}

float KeyCurve::at(float part) const {
    if (m_kind == Kind::EVEN)
        return part;
    if (m_kind == Kind::STEPPED)
        return part < 1 ? 0 : 1;

    // The time grows along the curve, so a binary search finds the point for this time.
    float before = 0;
    float after = 1;
    for (int i = 0; i < 16; ++i) {
        const float middle = (before + after) / 2;
        (along(middle, m_x1, m_x2) < part ? before : after) = middle;
    }
    return along(after, m_y1, m_y2);
}

} // namespace quintfell
