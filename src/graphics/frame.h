#pragma once

#include "core/math/geometry.h"
#include "graphics/texture.h"

#include <memory>
#include <vector>

namespace quintfell {

// A picture: a region of a texture page, and where it lies within the untrimmed picture. A value that may be copied and
// kept; whatever shows it holds a TextureLink on its page.
struct Frame {
    std::shared_ptr<Texture> texture;
    Rectangle region;        // pixels of the page
    Point offset;            // where the region's top left corner lies in the picture's own coordinates
    Rectangle originalBound; // the picture before its transparent border was cut off; layouts go by it
    double scale = 1;        // a region stored larger or smaller is stretched over the bound

    // One white pixel: stands in where there is no picture.
    static const Frame& empty();

    static Frame whole(std::shared_ptr<Texture> texture);

    // Where the region lies in the picture's own coordinates, and how large it is there.
    Rectangle place() const {
        return scale == 1 ? Rectangle{offset.x, offset.y, region.width, region.height} : originalBound;
    }

    // A part of this frame's region.
    Frame cut(const Rectangle& part, const Rectangle& bound, Point partOffset, double partScale) const;

    friend bool operator==(const Frame&, const Frame&) = default;
};

// The frames of one resource, shared by all that show it.
using FrameList = std::shared_ptr<const std::vector<Frame>>;

} // namespace quintfell
