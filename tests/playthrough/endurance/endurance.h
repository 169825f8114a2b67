#pragma once

#include "graphics/display_node_touch.h"
#include "tests/playthrough/endurance/luck.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"

#include <cstdlib>

namespace quintfell {

// A story with random choices. Without these settings it is short and always the same:
//
//   QUINTFELL_STEPS=5000   plays this number of steps
//   QUINTFELL_SEED=7       makes other choices, which are always the same for the same seed
class Endurance : public Playthrough {
protected:
    static int seed() { return setting("QUINTFELL_SEED", 1); }
    static int steps(int usually) { return setting("QUINTFELL_STEPS", usually); }

    // Matches everything that takes taps, in a random order.
    Target anyButton() {
        return {"any button", [this](const Sight& sight) {
                    Target::Nodes nodes = sight.nodesThat([](const DisplayNode& node) {
                        const auto* touch = dynamic_cast<const DisplayNodeTouch*>(&node);
                        return touch && touch->hasAdapter();
                    });
                    for (std::size_t left = nodes.size(); left > 1; --left)
                        std::swap(nodes[left - 1], nodes[m_luck.roll(left)]);
                    return nodes;
                }};
    }

    Luck m_luck{static_cast<std::uint32_t>(seed())};

private:
    static int setting(const char* name, int usually) {
        const char* text = std::getenv(name);
        return text ? std::stoi(text) : usually;
    }
};

} // namespace quintfell
