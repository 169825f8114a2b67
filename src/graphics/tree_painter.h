#pragma once

#include "graphics/painter.h"
#include "graphics/run_joiner.h"
#include "platform/gpu/gpu_batch.h"
#include "platform/picture/bitmap.h"

#include <optional>
#include <vector>

namespace quintfell {

struct Snapshot;

// Walks a tree once, from the bottom up, and turns it into one buffer of triangles in pixels. Keep it from frame to
// frame: it keeps its memory then, and a steady picture allocates nothing.
class TreePainter final : public Painter {
public:
    // The scale is the number of pixels for one unit of the tree.
    void drawOnWindow(const DisplayNode& tree, double scale, Color background);
    void drawInto(const Texture& target, const DisplayNode& tree, double scale,
                  std::optional<Color> background = std::nullopt);

    // The first half of both: it makes the triangles and sends none off.
    void collect(const DisplayNode& tree, double scale);

    // How much was drawn last.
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
    // What the nodes above hand down.
    struct Inherited {
        Matrix matrix;
        double alpha = 1;
        BlendMode mode = BlendMode::AUTO;
        std::optional<Rectangle> clip; // after the matrix
    };

    // Triangles that are drawn in one way.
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
    std::vector<GpuBatch> m_spareBatches; // for what is drawn into textures on the way
    std::vector<std::uint32_t> m_quadIndices;
    Snapshot* m_recording = nullptr; // where triangles go while a frozen subtree is looked at for the first time
};

// The tree as a screen of this size would show it, on a transparent ground.
Bitmap drawToBitmap(const DisplayNode& tree, int width, int height, double scale = 1);

} // namespace quintfell
