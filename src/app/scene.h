#pragma once

#include "app/exhibit.h"
#include "graphics/display_node.h"

#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

// A little world to look at and to touch, put together by a description: a list of things, the first at the back, each
// with its place. A tap on some of them plays a sound and an effect. What has a "side", "left" or "right", lies in
// front and stays whole at that edge of the screen, however much of the world is cut off there.
class Scene : public DisplayNode {
public:
    explicit Scene(std::string_view resourceId);
    ~Scene() override;

    void tick();

    // The world stays in the middle, and leaves nothing of the stage empty.
    void onResize(Size stage);

private:
    class Thing;

    DisplayNode& layerOf(const Archive& thing);

    Size m_size;
    DisplayNode m_world;
    DisplayNode m_left;
    DisplayNode m_right;
    std::vector<std::unique_ptr<Thing>> m_things;
};

} // namespace quintfell
