#pragma once

#include "graphics/visual.h"

namespace quintfell {

// An animation that shows nothing and is always complete, for use where a description names no animation.
class EmptyAnimation : public IAnimatedElement {
public:
    DisplayNode& node() override { return m_node; }
    Rectangle bounds() const override { return {}; }
    void tick() override {}
    bool complete() const override { return true; }
    int getFramesLenght() const override { return 1; }

private:
    DisplayNode m_node;
};

} // namespace quintfell
