#pragma once

#include "resources/res_handler.h"

#include <memory>
#include <span>
#include <string>

namespace quintfell {

class Drawing;

// A drawing that a library holds, small as its text is. It turns into pixels when something first shows it.
class VectorClip final : public ResContent {
public:
    // The scale is how many pixels each unit of the drawing gets. Throws DataError.
    VectorClip(std::string name, std::span<const std::uint8_t> svg, double scale);

    const std::string name; // for the log
    const std::shared_ptr<const Drawing> drawing;
    const double scale;

    // What the Rasterizer made of it, kept for as long as the clip itself.
    mutable FrameList frames;
};

} // namespace quintfell
