#pragma once

#include "app/exhibit.h"
#include "graphics/display_node.h"

#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

// A little world to look at and to touch, put together by a description: a list of things, the first at the back, each
// with its place. A tap on some of them plays a sound and an effect.
class Scene : public DisplayNode {
public:
    explicit Scene(std::string_view resourceId);
    ~Scene() override;

    void tick();

    // Stays in the middle, and leaves nothing of the stage empty.
    void onResize(Size stage);

private:
    class Thing;

    Size m_size;
    std::vector<std::unique_ptr<Thing>> m_things;
};

} // namespace quintfell
