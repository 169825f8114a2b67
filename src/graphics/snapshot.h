#pragma once

#include "graphics/blend_mode.h"
#include "graphics/painter.h"
#include "graphics/texture.h"

#include <optional>
#include <vector>

namespace quintfell {

// The triangles of a frozen node, in its own coordinates. Few nodes are ever frozen, so snapshots are kept in a table
// and not in the nodes.
struct Snapshot {
    struct Run {
        TextureLink page;
        BlendMode mode;
        bool smooth;
        std::optional<Rectangle> clip;
        std::size_t firstVertex;
        std::size_t firstIndex;
    };

    // Returns the snapshot of a frozen node. It is empty until the node is drawn.
    static Snapshot& of(const DisplayNode& node);
    static void forget(const DisplayNode& node);

    // The GPU context in which the snapshot was taken. With a new context it must be taken again, because textures that
    // were drawn into have lost their pixels.
    int context = 0;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // relative to the first vertex of their run
    std::vector<Run> runs;
};

} // namespace quintfell
