#pragma once

#include "display/animation/animation.h"
#include "display/panel/filled_rect.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

struct HintFlareConfig {
    // Returns nothing if the description lacks the key.
    static std::optional<HintFlareConfig> read(const Archive& element, std::string_view key);

    std::string mask;
    double holeDiameter = 0; // in units of the mask's picture
    Color color = 0;
    double alpha = 0;
};

// Dims the stage except for a round hole around the target. While the target is on the stage, only the target can be
// touched. The edge of the hole runs through the target's corners.
class HintFlare {
public:
    explicit HintFlare(const HintFlareConfig& config);

    DisplayNode& node() { return m_canvas; }
    void update(const Rectangle& visibleArea, const Rectangle& target);
    void tick() { m_mask.tick(); }

private:
    // Four rectangles that fill the space between an outer and an inner rectangle.
    class Surround : public DisplayNode {
    public:
        explicit Surround(Color color);
        void fill(const Rectangle& outer, const Rectangle& inner);

    private:
        std::array<FilledRect, 4> m_sides;
    };

    Rectangle placeMask(const Rectangle& target);

    double m_holeDiameter;
    DisplayNode m_canvas;
    Surround m_shades;
    Animation m_mask;
    Surround m_blockers{0};
};

} // namespace quintfell
