#pragma once

#include <cstdint>
#include <vector>

namespace quintfell {

class GpuTexture;

// A colour with one byte each for red, green, blue and alpha, beginning at the lowest byte. The colours are multiplied
// by alpha.
using GpuColor = std::uint32_t;

// A corner of a triangle. The place is in pixels from the target's top left corner.
struct GpuVertex {
    float x;
    float y;
    float u;
    float v;
    GpuColor color;
};

// A factor for blending. The new colour and the old one are each multiplied by a factor, and then added.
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

// A rectangle of the target, in pixels.
struct GpuClip {
    int x = 0;
    int y = 0;
    int width = 1 << 20;
    int height = 1 << 20;

    friend bool operator==(const GpuClip&, const GpuClip&) = default;
};

struct GpuState {
    const GpuTexture* texture = nullptr; // with null, nothing is drawn
    GpuBlend blend;
    bool smooth = true; // false keeps the pixels of an enlarged texture sharp
    GpuClip clip;

    friend bool operator==(const GpuState&, const GpuState&) = default;
};

// Triangles for the GPU: one vertex buffer, divided into runs. Each run is drawn with one state. Reuse the object in
// every frame, so that it keeps its memory.
struct GpuBatch {
    struct Run {
        GpuState state;
        std::size_t end; // the end of the run in `indices`
    };

    std::vector<GpuVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<Run> runs;

    void clear() {
        vertices.clear();
        indices.clear();
        runs.clear();
    }

    // Sets the state for all indices that were added since the last call.
    void closeRun(const GpuState& state) {
        if (runs.empty() || runs.back().state != state)
            runs.push_back({state, 0});
        runs.back().end = indices.size();
    }
};

} // namespace quintfell
