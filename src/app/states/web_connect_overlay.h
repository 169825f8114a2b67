#pragma once

#include "app/loading/backdrop.h"
#include "app/states/windowed_overlay.h"
#include "display/animation/composite_animation.h"

namespace quintfell {

// Shows a waiting animation while the environment logs on again.
class WebConnectOverlay final : public WindowedOverlay {
public:
    explicit WebConnectOverlay(Root& root);

    void done() override;
    void tick() override;

    // Only the backdrop follows a new size. The animation keeps its place, because this state soon ends.
    void onResize(Size stage) override { m_backdrop.onResize(stage); }

private:
    WindowsHome windowsHome() override { return {m_uiNode, nullptr}; }
    void begin() override;

    Backdrop m_backdrop;
    DisplayNode m_uiNode;
    CompositeAnimation m_logonAnimation;
};

} // namespace quintfell
