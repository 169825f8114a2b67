#pragma once

#include <cstdint>
#include <vector>

namespace quintfell {

class GpuTexture;

// Red, green, blue and alpha, a byte each from the lowest. The colours are multiplied by the alpha.
using GpuColor = std::uint32_t;

// A corner of a triangle, in pixels from the target's top left corner.
struct GpuVertex {
    float x;
    float y;
    float u;
    float v;
    GpuColor color;
};

// What the new colour, and the one that is there, are multiplied by before they are added.
enum class GpuFactor : std::uint8_t {
    ZERO,
    ONE,
    NEW_ALPHA,
    ONE_LESS_NEW_ALPHA,
    ONE_LESS_NEW_COLOR,
    OLD_COLOR,
};

struct GpuBlend {
    GpuFactor forNew = GpuFactor::ONE;
    GpuFactor forOld = GpuFactor::ONE_LESS_NEW_ALPHA;

    friend bool operator==(const GpuBlend&, const GpuBlend&) = default;
};

// Pixels of the target.
struct GpuClip {
    int x = 0;
    int y = 0;
    int width = 1 << 20;
    int height = 1 << 20;

    friend bool operator==(const GpuClip&, const GpuClip&) = default;
};

struct GpuState {
    const GpuTexture* texture = nullptr; // with none, nothing is drawn
    GpuBlend blend;
    bool smooth = true; // or the texture's pixels stay visible when it is enlarged
    GpuClip clip;

    friend bool operator==(const GpuState&, const GpuState&) = default;
};

// Triangles on their way to the GPU: one vertex buffer, cut into runs that are drawn with the same state. Emptied and
// filled again for each frame, so that it keeps its memory.
struct GpuBatch {
    struct Run {
        GpuState state;
        std::size_t end; // in indices
    };

    std::vector<GpuVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<Run> runs;

    void clear() {
        vertices.clear();
        indices.clear();
        runs.clear();
    }

    // Indices that were added since the last call are drawn with the state.
    void closeRun(const GpuState& state) {
        if (runs.empty() || runs.back().state != state)
            runs.push_back({state, 0});
        runs.back().end = indices.size();
    }
};

} // namespace quintfell
