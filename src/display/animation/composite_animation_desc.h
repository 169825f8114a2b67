#pragma once

#include "core/math/transform.h"
#include "core/serialization/byte_reader.h"
#include "resources/res_handler.h"

#include <cstdint>
#include <string>
#include <vector>

namespace quintfell {

// A cut-out animation: a fixed list of parts, and for each frame the placement of every part or the mark that it is
// hidden. A part can also be used as a track along which something else moves.
class CompositeAnimationDesc : public ResContent {
public:
    // Throws DataError for invalid data.
    explicit CompositeAnimationDesc(ByteReader& in);

    // Makes a description from placements, which are listed frame by frame and in each frame part by part. An alpha of
    // 0 hides the part, and so does a placement that is missing in the last frame. There must be at least one part.
    static CompositeAnimationDesc initFromTransform(bool cyclic, std::vector<std::string> parts,
                                                    std::vector<Transform> placements);

    bool cyclic() const { return m_cyclic; }

    // The names of the parts, the lowest first.
    const std::vector<std::string>& parts() const { return m_parts; }

    int totalFrames() const { return m_totalFrames; }

    // Returns the placement of a part in a frame. Returns null if it is hidden or if there is no such frame or part.
    const Transform* transformOrNull(int frame, int part) const;

    // Moves the point by the part's distance from the animation's origin. Returns the point unchanged if the part is
    // hidden.
    Point offsetPointByFrameIndex(Point point, int frame, int part) const;

private:
    CompositeAnimationDesc() = default;

    bool m_cyclic = false;
    std::vector<std::string> m_parts;
    std::vector<Transform> m_placements; // by frame, then by part; an alpha of 0 hides the part
    int m_totalFrames = 0;
};

} // namespace quintfell
