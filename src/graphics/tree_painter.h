#pragma once

#include "graphics/painter.h"
#include "graphics/run_joiner.h"
#include "platform/gpu/gpu_batch.h"
#include "platform/picture/bitmap.h"

#include <optional>
#include <vector>

namespace quintfell {

struct Snapshot;

// Walks a tree once, in drawing order, and turns it into one buffer of triangles in pixels. Reuse the object in every
// frame: it keeps its memory, so that drawing an unchanged scene allocates nothing.
class TreePainter final : public Painter {
public:
    // The scale is the number of pixels for one unit of the tree.
    void drawOnWindow(const DisplayNode& tree, double scale, Color background);
    void drawInto(const Texture& target, const DisplayNode& tree, double scale,
                  std::optional<Color> background = std::nullopt);

    // Only collects the triangles, as the functions above do first. Nothing is drawn but the textures of masked nodes.
    void collect(const DisplayNode& tree, double scale);

    // The amount that was collected last.
    struct Counts {
        std::size_t runs;
        std::size_t triangles;
    };

    Counts counts() const { return {m_batch.runs.size(), m_batch.indices.size() / 3}; }

    void triangles(const Texture& page, std::span<const Vertex> vertices, std::span<const std::uint16_t> indices,
                   BlendMode mode) override;
    void quads(const Texture& page, std::span<const Vertex> corners, BlendMode mode, bool smooth) override;
    void node(const DisplayNode& node) override;
    void placed(const Matrix& placement, const std::function<void()>& content) override;
    void into(const Texture& target, const std::function<void()>& content) override;

    double scale() const override { return m_scale; }

    Point onPixel(Point local) const override;

private:
    // The properties that a node inherits from the nodes above it.
    struct Inherited {
        Matrix matrix;
        double alpha = 1;
        BlendMode mode = BlendMode::AUTO;
        std::optional<Rectangle> clip; // with the matrix already applied
    };

    // Triangles with the same page, blend mode and smoothing.
    template <class Index>
    struct Triangles {
        const Texture& page;
        BlendMode mode;
        bool smooth;
        std::span<const Vertex> vertices;
        std::span<const Index> indices;
    };

    Inherited top() const { return {.matrix = {m_scale, 0, 0, m_scale, 0, 0}}; }
    void clip(const Rectangle& rectangle);
    void frozenContent(const DisplayNode& node);
    void replay(const Snapshot& snapshot);

    template <class Index>
    void add(const Triangles<Index>& triangles);
    template <class Index>
    void send(const Triangles<Index>& triangles);
    template <class Index>
    void record(const Triangles<Index>& triangles);

    double m_scale = 1;
    Inherited m_inherited;
    GpuBatch m_batch;
    RunJoiner m_joiner;
    std::vector<GpuBatch> m_spareBatches; // reused by into()
    std::vector<std::uint32_t> m_quadIndices;
    Snapshot* m_recording = nullptr; // receives the triangles while a frozen node is recorded
};

// Returns the tree's picture on a transparent background, as a screen of this size would show it.
Bitmap drawToBitmap(const DisplayNode& tree, int width, int height, double scale = 1);

} // namespace quintfell
