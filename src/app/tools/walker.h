#pragma once

#include "core/scripts/juggler.h"
#include "display/trajectory/trajectories.h"
#include "graphics/display_node.h"
#include "world/cat/cat_player.h"

#include <string>
#include <string_view>

namespace quintfell {

// A cat that plays an animation while it moves along a straight line. It disappears when it arrives.
class Walker final : public IAnimable {
public:
    // The speed is in units per frame.
    Walker(DisplayNode& layer, std::string animation, Point from, Point to, double speed, std::string_view species);

    bool tick() override;

private:
    DisplayNode m_node;
    CatPlayer m_animation;
    LinearTrajectory m_trajectory;
};

} // namespace quintfell
