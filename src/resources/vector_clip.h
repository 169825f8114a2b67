#pragma once

#include "resources/res_handler.h"

#include <memory>
#include <span>
#include <string>

namespace quintfell {

class Drawing;

// A vector drawing from a movie library. It is converted to pixels when it is first shown.
class VectorClip final : public ResContent {
public:
    // The scale is the number of pixels for one unit of the drawing. Throws DataError.
    VectorClip(std::string name, std::span<const std::uint8_t> svg, double scale);

    const std::string name; // only for the log
    const std::shared_ptr<const Drawing> drawing;
    const double scale;

    // The frames that the Rasterizer has made of the clip.
    mutable FrameList frames;
};

} // namespace quintfell
