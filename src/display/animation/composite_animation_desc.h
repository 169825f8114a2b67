#pragma once

#include "core/math/transform.h"
#include "core/serialization/byte_reader.h"
#include "resources/res_handler.h"

#include <cstdint>
#include <string>
#include <vector>

namespace quintfell {

// A cut-out animation: a fixed list of parts, and for each frame where every part lies, or that it is hidden. One of
// its parts may also serve as a track along which something else moves.
class CompositeAnimationDesc : public ResContent {
public:
    // Throws DataError for all that doesn't fit together.
    explicit CompositeAnimationDesc(ByteReader& in);

    // From placements that go frame by frame, and in each frame part by part. One with an alpha of 0 hides its part,
    // and so do those that the last frame lacks. There is at least one part.
    static CompositeAnimationDesc initFromTransform(bool cyclic, std::vector<std::string> parts,
                                                    std::vector<Transform> placements);

    bool cyclic() const { return m_cyclic; }

    // The names of the parts, the lowest first.
    const std::vector<std::string>& parts() const { return m_parts; }

    int totalFrames() const { return m_totalFrames; }

    // Where the part lies in the frame; null where it is hidden, and beyond the last frame or part.
    const Transform* transformOrNull(int frame, int part) const;

    // The point, moved as far as the part is from the animation's origin; a hidden part moves nothing.
    Point offsetPointByFrameIndex(Point point, int frame, int part) const;

private:
    CompositeAnimationDesc() = default;

    bool m_cyclic = false;
    std::vector<std::string> m_parts;
    std::vector<Transform> m_placements; // by frame, then by part; an alpha of 0 hides the part
    int m_totalFrames = 0;
};

} // namespace quintfell
