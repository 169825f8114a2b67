/*
 * Moves an animated cat along a line and reports when it has arrived.
 */
#include "app/tools/walker.h"

#include "core/math/numbers.h"

#include <algorithm>

namespace quintfell {

// The duration is the distance divided by the speed: 500 units at speed 5 take 100 frames.
Walker::Walker(DisplayNode& layer, std::string animation, Point from, Point to, double speed, std::string_view species)
    : m_animation(m_node, AnimVariatorDesc::createByDefault(std::move(animation)), 1, species),
      m_trajectory(from, to, std::max(0, toInt32((to - from).length() / speed))) {
    m_node.attachTo(layer);
}

bool Walker::tick() {
    m_animation.tick();
    m_trajectory.tick();
    m_trajectory.safeApply(m_node);
    return m_trajectory.complete();
}

} // namespace quintfell
