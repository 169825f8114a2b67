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

// The look of the arrow on each side of its target, by the name of the side.
struct HintArrowConfig {
    struct Direction {
        std::string animation;
        Rectangle bound; // the area that the arrow covers, relative to its tip
    };

    static HintArrowConfig read(const Archive& archive);

    std::map<std::string, Direction> directions;
};

// An arrow that points at a rectangle. It stands on the first of the given sides where the stage has room for it, and
// stays there while it fits.
class HintArrow {
public:
    explicit HintArrow(std::vector<std::string> sides);

    DisplayNode& node() { return m_canvas; }
    void update(const Rectangle& visibleArea, const Rectangle& target);
    void tick();

    // Outlines the target's current place, or removes the outline.
    void showDebug(bool show);

private:
    void validate();
    bool fits(const std::string& side) const;
    void turnTo(const std::string& side);

    std::vector<std::string> m_sides;
    LoadedConfig<HintArrowConfig> m_config;
    Rectangle m_visibleArea;
    Rectangle m_target;
    std::string m_side; // empty while the arrow fits on no side
    DisplayNodePassive m_canvas;
    QuadBatch m_debugNode;
    std::unique_ptr<SkeletonAnimation> m_animation;
    Subscription m_configObserver;
};

} // namespace quintfell
