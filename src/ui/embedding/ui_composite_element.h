#pragma once

#include "graphics/visual.h"
#include "ui/control/layout_root.h"

#include <string>

namespace quintfell {

class IResHandler;

// A layout resource as something that plays: in a placeholder, in a slot of a composite animation, or anywhere in the
// game. It is built whenever the resource has loaded. Its owner ticks it, hides it with setVisibleByParent, which also
// rests its links, and closes it before letting go.
class UICompositeElement : public LayoutRoot, public IAnimatedElement {
public:
    explicit UICompositeElement(std::string_view layoutId, Archive context = {});

    DisplayNode& node() override { return LayoutRoot::node(); }
    Rectangle bounds() const override { return {0, 0, format().width(), format().height()}; }

    void tick() override;
    bool complete() const override { return true; }

    // A slot ticks only what is longer than one frame.
    int getFramesLenght() const override { return 2; }

    void close() override;

private:
    void onResLoaded();

    IResHandler& m_resource; // lives as long as the program
    Archive m_context;
    Subscription m_listener;
};

} // namespace quintfell
