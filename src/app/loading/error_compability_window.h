#pragma once

#include "display/root/igame.h"
#include "display/text/text_field.h"

namespace quintfell {

// Tells the player that the device can't run the game. It takes the place of the game until the window is closed.
class ErrorCompabilityWindow final : public IGame {
public:
    explicit ErrorCompabilityWindow(DisplayNode& canvas);

    void onResize(Size stage) override;

    void tick() override {}
    void onMouseMove(Point) override {}
    void onNativeMouseUp(Point) override {}
    void onZooming(double, Point) override {}
    void onKeystroke(const Keystroke&) override {}
    void onFullScreen(bool) override {}
    void onActivate(bool) override {}

private:
    DisplayNode m_block;
    TextField m_header;
    TextField m_body;
};

} // namespace quintfell
