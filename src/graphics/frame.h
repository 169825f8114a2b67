#pragma once

#include "core/math/geometry.h"
#include "graphics/texture.h"

#include <memory>
#include <vector>

namespace quintfell {

// A picture: a region of a texture page, and its place within the untrimmed picture. Frames can be copied and kept. An
// object that shows a frame must hold a TextureLink on its page.
struct Frame {
    std::shared_ptr<Texture> texture;
    Rectangle region;        // in pixels of the page
    Point offset;            // the region's top left corner, in the picture's own coordinates
    Rectangle originalBound; // the picture with its transparent border, which layouts use
    double scale = 1;        // if not 1, the region is stretched over originalBound

    // One white pixel, for use where there is no picture.
    static const Frame& empty();

    static Frame whole(std::shared_ptr<Texture> texture);

    // The place and size of the region in the picture's own coordinates.
    Rectangle place() const {
        return scale == 1 ? Rectangle{offset.x, offset.y, region.width, region.height} : originalBound;
    }

    // Returns a frame that shows a part of this frame's region.
    Frame cut(const Rectangle& part, const Rectangle& bound, Point partOffset, double partScale) const;

    friend bool operator==(const Frame&, const Frame&) = default;
};

// The frames of one resource, shared by all objects that show them.
using FrameList = std::shared_ptr<const std::vector<Frame>>;

} // namespace quintfell
