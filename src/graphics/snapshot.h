#pragma once

#include "graphics/blend_mode.h"
#include "graphics/painter.h"
#include "graphics/texture.h"

#include <optional>
#include <vector>

namespace quintfell {

// What a frozen subtree draws, in the coordinates of its root. Hardly any node is ever frozen, so snapshots lie beside
// the nodes and not in them.
struct Snapshot {
    struct Run {
        TextureLink page;
        BlendMode mode;
        bool smooth;
        std::optional<Rectangle> clip;
        std::size_t firstVertex;
        std::size_t firstIndex;
    };

    // The one of a frozen node, empty until a drawing fills it.
    static Snapshot& of(const DisplayNode& node);
    static void forget(const DisplayNode& node);

    // The GPU context that it was taken in. Textures that were drawn into go with theirs.
    int context = 0;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // from the first vertex of their run
    std::vector<Run> runs;
};

} // namespace quintfell
