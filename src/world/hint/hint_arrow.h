#pragma once

#include "core/math/side.h"
#include "display/skeleton/skeleton_animation.h"
#include "graphics/quad_batch.h"
#include "resources/loaded_config.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// How the arrow looks on each side of its target, by the name of that side.
struct HintArrowConfig {
    struct Direction {
        std::string animation;
        Rectangle bound; // what it covers, from the point at which it points
    };

    static HintArrowConfig read(const Archive& archive);

    std::map<std::string, Direction> directions;
};

// Points at a rectangle from the first of some sides on which the screen has room, and stays there while it has.
class HintArrow {
public:
    explicit HintArrow(std::vector<std::string> sides);

    DisplayNode& node() { return m_canvas; }
    void update(const Rectangle& visibleArea, const Rectangle& target);
    void tick();

    // Outlines the target where it is now.
    void showDebug(bool show);

private:
    void validate();
    bool fits(const std::string& side) const;
    void turnTo(const std::string& side);

    std::vector<std::string> m_sides;
    LoadedConfig<HintArrowConfig> m_config;
    Rectangle m_visibleArea;
    Rectangle m_target;
    std::string m_side; // empty while none fits
    DisplayNodePassive m_canvas;
    QuadBatch m_debugNode;
    std::unique_ptr<SkeletonAnimation> m_animation;
    Subscription m_configObserver;
};

} // namespace quintfell
