#pragma once

#include "core/math/geometry.h"

#include <functional>
#include <memory>
#include <string_view>

namespace quintfell {

class Archive;
class DisplayNode;
class IResHandler;

// A resource as the player would see it, moving by itself.
struct Exhibit {
    DisplayNode* node = nullptr; // null when there is nothing to see in the resource
    std::function<Rectangle()> bounds;
    std::function<void()> tick = [] {}; // once a frame
    std::shared_ptr<void> thing;        // what the node belongs to
};

// The resource must be loaded.
Exhibit makeExhibit(const IResHandler& resource, std::string_view name);

// From a description that names what is to be seen by a key, such as "panel", "label" or "picture".
Exhibit makeExhibit(const Archive& desc);

} // namespace quintfell
