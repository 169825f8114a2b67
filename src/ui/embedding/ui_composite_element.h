#pragma once

#include "graphics/visual.h"
#include "ui/control/layout_root.h"

#include <string>

namespace quintfell {

class IResHandler;

// A layout resource that can be used like an animation: in a placeholder, in a slot of a composite animation, or
// anywhere in the game. It is rebuilt whenever the resource has loaded. The owner must tick it, and must close it
// before releasing it. To hide it, use setVisibleByParent(), which also pauses its links.
class UICompositeElement : public LayoutRoot, public IAnimatedElement {
public:
    explicit UICompositeElement(std::string_view layoutId, Archive context = {});

    DisplayNode& node() override { return LayoutRoot::node(); }
    Rectangle bounds() const override { return {0, 0, format().width(), format().height()}; }

    void tick() override;
    bool complete() const override { return true; }

    // More than one frame, because a composite animation doesn't tick a slot whose content has only one.
    int getFramesLenght() const override { return 2; }

    void close() override;

private:
    void onResLoaded();

    IResHandler& m_resource; // lives as long as the program
    Archive m_context;
    Subscription m_listener;
};

} // namespace quintfell
