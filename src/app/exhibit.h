#pragma once

#include "core/math/geometry.h"

#include <functional>
#include <memory>
#include <string_view>

namespace quintfell {

class Archive;
class DisplayNode;
class IResHandler;

// A resource, shown and animated as in the game.
struct Exhibit {
    DisplayNode* node = nullptr; // null if the resource has nothing visible
    std::function<Rectangle()> bounds;
    std::function<void()> tick = [] {}; // called once a frame
    std::shared_ptr<void> thing;        // the owner of the node
};

// Shows a resource, which must be loaded.
Exhibit makeExhibit(const IResHandler& resource, std::string_view name);

// Shows what a description contains under a key such as "panel", "label" or "picture".
Exhibit makeExhibit(const Archive& desc);

} // namespace quintfell
