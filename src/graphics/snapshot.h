#pragma once

#include "graphics/blend_mode.h"
#include "graphics/painter.h"
#include "graphics/texture.h"

#include <optional>
#include <vector>

namespace quintfell {

// What a frozen subtree draws, in the coordinates of its root. Empty until the next drawing fills it.
struct Snapshot {
    struct Run {
        TextureLink page;
        BlendMode mode;
        bool smooth;
        std::optional<Rectangle> clip;
        std::size_t firstVertex;
        std::size_t firstIndex;
    };

    // What it was taken for: textures that were drawn into go with the GPU context, and texts are drawn for one scale.
    int context = 0;
    double scale = 0;
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // from the first vertex of their run
    std::vector<Run> runs;
};

} // namespace quintfell
