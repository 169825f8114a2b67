#pragma once

#include "core/math/geometry.h"
#include "platform/picture/bitmap.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

using RsvgHandle = struct _RsvgHandle;

namespace quintfell {

// An SVG drawing, complete in itself: nothing outside its own text is ever read. Its own point (0, 0) is the origin of
// the picture, so that something drawn around that point turns and grows about it. All operations throw DataError.
class Drawing {
public:
    explicit Drawing(std::string_view svg);

    // What the drawing shows, in its own coordinates.
    const Rectangle& bound() const { return m_bound; }

    // The groups "frame1", "frame2"... of a drawing that moves; one empty name for any other.
    const std::vector<std::string>& frames() const { return m_frames; }

    // So many pixels for each unit of the drawing; of one group or, without a name, of everything. What lies beyond the
    // longest side is cut off.
    Bitmap draw(double scale, const std::string& group = {}, int longestSide = 16384) const;

    // The place that a group takes, lines included.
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
