#pragma once

#include <cstdint>

namespace quintfell {

// The course of a change between two keys of an animation: linear, in one step at the end, or along a Bézier curve from
// (0, 0) to (1, 1) with two control points.
class KeyCurve {
public:
    static KeyCurve stepped();
    static KeyCurve bezier(float x1, float y1, float x2, float y2);

    // Returns the part of the change that is done after this part of the time.
    float at(float part) const;

private:
    enum class Kind : std::uint8_t { EVEN, STEPPED, BEZIER };

    Kind m_kind = Kind::EVEN;
    float m_x1 = 0;
    float m_y1 = 0;
    float m_x2 = 1;
    float m_y2 = 1;
};

} // namespace quintfell
