#pragma once

#include "protocol/home_numbers.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

class DisplayNode;
class Sight;

// Something that a player looks for on the screen. A plain text stands for a label that says exactly that. Of several
// that fit, the first that can be seen or tapped counts.
struct Target {
    using Nodes = std::vector<DisplayNode*>;

    Target(const char* text) : Target(std::string(text)) {}
    Target(const std::string& text);
    Target(std::string description, std::function<Nodes(const Sight&)> finder)
        : name(std::move(description)), find(std::move(finder)) {}

    // Only inside the window of that id.
    Target in(const std::string& windowId) const;
    // Only the one that is closest to the other: the button of a row.
    Target near(const Target& other) const;
    // Counted from 0 in the order of drawing, with those that are scrolled out of sight.
    Target nth(std::size_t index) const;

    std::string name;
    std::function<Nodes(const Sight&)> find; // hidden ones too
    bool isOnGround = false;                 // which may have to be dragged first
};

Target containing(const std::string& part);
// Whatever shows a frame of that resource: the icon of a button.
Target picture(const std::string& resourceId);
Target anchor(const std::string& name);
Target window(const std::string& id);
// That of a hint, once it has faded in.
Target hintArrow();
// What stands on the field for an item, or for the player's first, second... item of a type.
Target widget(std::int32_t itemId);
Target widget(HomeItemType type, std::size_t index = 0);

} // namespace quintfell
