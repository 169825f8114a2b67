#pragma once

#include "display/animation/animation.h"
#include "graphics/display_node.h"

namespace quintfell {

// The background picture of the loading, waiting and error screens. It covers a stage of any shape and lets no touch
// through. The picture is part of the program, so it needs no pack.
class Backdrop : public DisplayNode {
public:
    Backdrop(DisplayNode& canvas, Size stage);

    void onResize(Size stage);

    // Darkens the picture, so that the waiting animation stands out.
    void dim() { m_picture.applyColor(0x8C7468); }

private:
    void cover();

    Size m_stage;
    Animation m_picture{"boot_back"};
    Subscription m_pictureLoaded;
};

} // namespace quintfell
