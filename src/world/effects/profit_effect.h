#pragma once

#include "core/math/easing.h"
#include "core/scripts/juggler.h"
#include "graphics/display_node.h"
#include "resources/loaded_config.h"
#include "servermodel/config/item_unit.h"

#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

// Gains and losses that fly up from a point, one after the other, each as an icon with its signed number. The caller
// adds them and then starts the effect on a juggler.
class ProfitEffect final : public IAnimable {
public:
    ProfitEffect(Point position, DisplayNode& layer);
    ~ProfitEffect() override;

    // Adds a number with its icon. Adds nothing for 0.
    void appendIfAny(std::string_view icon, std::int32_t count);
    void appendVec(const ItemUnits& units);
    void appendVecNegative(const ItemUnits& units);

    bool tick() override;

private:
    struct Config {
        static Config read(const Archive& archive);

        double layoutSpacing = 0;
        Archive bitmapLabel;
        Color penaltyColor = 0;
        Easing easing;
        Point distance;
        Point distanceInc; // each element flies this much further than the one before
        int duration = 0;  // frames
        int delay = 0;
    };

    struct Element;

    LoadedConfig<Config> m_config;
    DisplayNode m_canvas;
    std::vector<std::unique_ptr<Element>> m_elements;
};

} // namespace quintfell
