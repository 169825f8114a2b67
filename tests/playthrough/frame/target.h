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

// Something that a player looks for on the screen. A plain text matches the labels with exactly this text. If there are
// several matches, the first that can be seen or tapped counts.
struct Target {
    using Nodes = std::vector<DisplayNode*>;

    Target(const char* text) : Target(std::string(text)) {}
    Target(const std::string& text);
    Target(std::string description, std::function<Nodes(const Sight&)> finder)
        : name(std::move(description)), find(std::move(finder)) {}

    // Only matches inside the window with this id.
    Target in(const std::string& windowId) const;
    // Only matches the node that is closest to the other target, such as the button of a row.
    Target near(const Target& other) const;
    // Only matches the node with this index. It is counted from 0 in the order of drawing, and includes nodes that are
    // scrolled out of sight.
    Target nth(std::size_t index) const;

    std::string name;
    std::function<Nodes(const Sight&)> find; // may return hidden nodes too
    bool isOnGround = false;                 // the ground may have to be dragged first
};

Target containing(const std::string& part);
// Matches what shows a frame of this resource, such as the icon of a button.
Target picture(const std::string& resourceId);
Target anchor(const std::string& name);
Target window(const std::string& id);
// Matches the arrow of a hint, once it has faded in.
Target hintArrow();
// Matches the widget of the item on the field.
Target widget(std::int32_t itemId);
// Matches the widget of the player's item with this index among those of the type.
Target widget(HomeItemType type, std::size_t index = 0);

} // namespace quintfell
