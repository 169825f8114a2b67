#pragma once

#include "display/animation/animation.h"
#include "graphics/display_node.h"

namespace quintfell {

// The picture behind all that the player sees before and between games. It covers a stage of any shape, and no touch
// passes it. The program carries it in itself.
class Backdrop : public DisplayNode {
public:
    Backdrop(DisplayNode& canvas, Size stage);

    void onResize(Size stage);

    // So that the waiting animation stands out.
    void dim() { m_picture.applyColor(0x8C7468); }

private:
    void cover();

    Size m_stage;
    Animation m_picture{"boot_back"};
    Subscription m_pictureLoaded;
};

} // namespace quintfell
