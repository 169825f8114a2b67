#include "world/map/jump_handler.h"

#include <cmath>
#include <numbers>

namespace quintfell {

JumpHandler::JumpHandler(Point from, Point to, int framesPerJump, int jumpWidth, int jumpHeight)
    : m_from(from),
      m_way(to - from),
      m_hops(m_way.x > 0 && jumpWidth > 0 ? std::ceil(m_way.x / jumpWidth) : 1),
      m_height(jumpHeight),
      m_phase(framesPerJump * m_hops) {}

Point JumpHandler::tick() {
    const double phase = m_phase.tick();
    return m_from + m_way * phase - Point{0, std::abs(std::sin(phase * m_hops * std::numbers::pi)) * m_height};
}

} // namespace quintfell
