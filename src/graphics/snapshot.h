#pragma once

#include "graphics/blend_mode.h"
#include "graphics/frame.h"
#include "graphics/painter.h"

#include <vector>

namespace quintfell {

// The triangles of a frozen subtree, in the coordinates of its root. Empty until the next drawing fills it.
class Snapshot {
public:
    struct Run {
        TextureLink page;
        BlendMode mode;
        bool smooth;
        std::size_t end; // in indices
    };

    bool taken = false;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<Run> runs;
};

} // namespace quintfell
