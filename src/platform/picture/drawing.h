#pragma once

#include "core/math/geometry.h"
#include "platform/picture/bitmap.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

using RsvgHandle = struct _RsvgHandle;

namespace quintfell {

// An SVG drawing. Never reads anything outside its own text. The drawing's point (0, 0) becomes the origin of the
// picture, around which it can be rotated and scaled. All functions throw DataError.
class Drawing {
public:
    explicit Drawing(std::string_view svg);

    // The visible area of the drawing, in its own coordinates.
    const Rectangle& bound() const { return m_bound; }

    // The groups "frame1", "frame2" and so on of an animated drawing. For any other drawing, a single empty name.
    const std::vector<std::string>& frames() const { return m_frames; }

    // Draws one group, or everything if the name is empty. The scale is the number of pixels for one unit of the
    // drawing. Pixels beyond `longestSide` are cut off.
    Bitmap draw(double scale, const std::string& group = {}, int longestSide = 16384) const;

    // Returns the area of a group including its lines.
    Rectangle measure(const std::string& group) const;

private:
    struct Release {
        void operator()(RsvgHandle* handle) const;
    };

    std::unique_ptr<RsvgHandle, Release> m_handle;
    Rectangle m_bound;
    std::vector<std::string> m_frames;
};

} // namespace quintfell
