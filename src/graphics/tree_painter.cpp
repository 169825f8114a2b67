#include "graphics/tree_painter.h"

#include "graphics/display_node.h"
#include "graphics/page_sight.h"
#include "graphics/snapshot.h"
#include "platform/gpu/gpu_device.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quintfell {

// The factors are for colours that are multiplied by alpha already.
static GpuBlend blendOf(BlendMode mode) {
    using enum GpuFactor;
    switch (mode) {
    case BlendMode::NONE:
        return {ONE, ZERO};
    case BlendMode::ADD:
        return {ONE, ONE};
    case BlendMode::MULTIPLY:
        return {OLD_COLOR, ONE_LESS_NEW_ALPHA};
    case BlendMode::SCREEN:
        return {ONE, ONE_LESS_NEW_COLOR};
    case BlendMode::ERASE:
        return {ZERO, ONE_LESS_NEW_ALPHA};
    case BlendMode::MASK:
        return {ZERO, NEW_ALPHA};
    case BlendMode::AUTO:
    case BlendMode::NORMAL:
        break;
    }
    return {ONE, ONE_LESS_NEW_ALPHA};
}

// Rounds a number that isn't negative. Faster than std::lround.
static GpuColor rounded(float number) {
    const float past = number + 0.5F;
    return static_cast<GpuColor>(past);
}

static GpuColor multiplied(Color color, float alpha) {
    const float opacity = alpha > 0 ? std::min(alpha, 1.0F) : 0; // also if alpha is NaN
    const auto part = [&](int shift) { return rounded(static_cast<float>(color >> shift & 0xFF) * opacity); };
    return part(16) | part(8) << 8 | part(0) << 16 | rounded(opacity * 255) << 24;
}

// Rounds the edges and not the size, so that neighbouring rectangles leave no gap.
static GpuClip pixelsOf(const std::optional<Rectangle>& clip) {
    if (!clip)
        return {};
    const auto pixel = [](double edge) { return static_cast<int>(std::lround(std::clamp(edge, -1e6, 1e6))); };
    const int left = pixel(clip->x);
    const int top = pixel(clip->y);
    return {left, top, pixel(clip->right()) - left, pixel(clip->bottom()) - top};
}

void TreePainter::drawOnWindow(const DisplayNode& tree, double scale, Color background) {
    collect(tree, scale);
    GpuDevice::instance().draw(m_batch, nullptr, multiplied(background, 1));
    PageSight::noticeDrawn(m_batch);
    PageSight::endFrame();
}

void TreePainter::drawInto(const Texture& target, const DisplayNode& tree, double scale,
                           std::optional<Color> background) {
    if (!target.loaded())
        return;
    collect(tree, scale);
    GpuDevice::instance().draw(m_batch, target.gpu(), background ? multiplied(*background, 1) : 0);
}

void TreePainter::collect(const DisplayNode& tree, double scale) {
    m_scale = scale;
    m_batch.clear();
    m_inherited = top();
    node(tree);
    m_joiner.join(m_batch);
}

// Draws the texture at once, so that it is complete before the surrounding picture is drawn.
void TreePainter::into(const Texture& target, const std::function<void()>& content) {
    if (!target.loaded())
        return;
    if (m_spareBatches.empty())
        m_spareBatches.emplace_back();
    GpuBatch outerBatch = std::exchange(m_batch, std::move(m_spareBatches.back()));
    m_spareBatches.pop_back();
    const Inherited outer = std::exchange(m_inherited, top());
    Snapshot* const recording = std::exchange(m_recording, nullptr);

    m_batch.clear();
    content();
    GpuDevice::instance().draw(m_batch, target.gpu(), 0);
    PageSight::noticeDrawn(m_batch);

    m_recording = recording;
    m_inherited = outer;
    m_spareBatches.push_back(std::exchange(m_batch, std::move(outerBatch)));
}

void TreePainter::node(const DisplayNode& node) {
    const double alpha = m_inherited.alpha * node.m_alpha;
    if (!node.m_visible || !(alpha > 0))
        return;
    const Inherited outer = m_inherited;
    m_inherited.matrix = node.m_matrix;
    m_inherited.matrix.concat(outer.matrix);
    m_inherited.alpha = alpha;
    if (node.m_blendMode != BlendMode::AUTO)
        m_inherited.mode = node.m_blendMode;
    if (node.m_clipRect)
        clip(*node.m_clipRect);
    const bool isClippedAway = m_inherited.clip && m_inherited.clip->empty();
    if (!isClippedAway && node.m_isFrozen) {
        frozenContent(node);
    } else if (!isClippedAway) {
        node.draw(*this);
        node.drawChildren(*this);
    }
    m_inherited = outer;
}

void TreePainter::placed(const Matrix& placement, const std::function<void()>& content) {
    const Matrix outer = std::exchange(m_inherited.matrix, placement);
    m_inherited.matrix.concat(outer);
    content();
    m_inherited.matrix = outer;
}

void TreePainter::frozenContent(const DisplayNode& node) {
    Snapshot& snapshot = Snapshot::of(node);
    const int context = GpuDevice::instance().contextNumber();
    if (snapshot.context != context) {
        snapshot = {.context = context};
        const Inherited placed = std::exchange(m_inherited, {});
        Snapshot* const outer = std::exchange(m_recording, &snapshot);
        node.draw(*this);
        node.drawChildren(*this);
        m_recording = outer;
        m_inherited = placed;
    }
    replay(snapshot);
}

void TreePainter::replay(const Snapshot& snapshot) {
    const std::optional<Rectangle> outerClip = m_inherited.clip;
    for (std::size_t i = 0; i < snapshot.runs.size(); ++i) {
        const Snapshot::Run& run = snapshot.runs[i];
        const bool isLast = i + 1 == snapshot.runs.size();
        const std::size_t vertexEnd = isLast ? snapshot.vertices.size() : snapshot.runs[i + 1].firstVertex;
        const std::size_t indexEnd = isLast ? snapshot.indices.size() : snapshot.runs[i + 1].firstIndex;
        if (run.clip)
            clip(*run.clip);
        add(Triangles<std::uint32_t>{*run.page.get(), run.mode, run.smooth,
                                     std::span(snapshot.vertices).subspan(run.firstVertex, vertexEnd - run.firstVertex),
                                     std::span(snapshot.indices).subspan(run.firstIndex, indexEnd - run.firstIndex)});
        m_inherited.clip = outerClip;
    }
}

// A frozen node is recorded without its placement and scale. The rounding then assumes that it will lie on whole
// pixels, which is mostly true.
Point TreePainter::onPixel(Point local) const {
    const Matrix& matrix = m_inherited.matrix;
    const double unit = m_recording ? 1 : m_scale;
    const auto differs = [](double left, double right) { return std::abs(left - right) > 1e-6; };
    if (differs(matrix.a, unit) || differs(matrix.d, unit) || matrix.b != 0 || matrix.c != 0)
        return local;
    const auto moved = [&](double place, double offset) {
        return std::round((place + offset / unit) * m_scale) / m_scale - offset / unit;
    };
    return {moved(local.x, matrix.tx), moved(local.y, matrix.ty)};
}

void TreePainter::clip(const Rectangle& rectangle) {
    const Rectangle placed = Transform(m_inherited.matrix).calculateBound(rectangle);
    m_inherited.clip = m_inherited.clip ? m_inherited.clip->intersection(placed) : placed;
}

void TreePainter::triangles(const Texture& page, std::span<const Vertex> vertices,
                            std::span<const std::uint16_t> indices, BlendMode mode) {
    add(Triangles<std::uint16_t>{page, mode, true, vertices, indices});
}

void TreePainter::quads(const Texture& page, std::span<const Vertex> corners, BlendMode mode, bool smooth) {
    while (m_quadIndices.size() / 6 < corners.size() / 4) {
        const auto first = static_cast<std::uint32_t>(m_quadIndices.size() / 6 * 4);
        m_quadIndices.insert(m_quadIndices.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
    }
    add(Triangles<std::uint32_t>{page, mode, smooth, corners, std::span(m_quadIndices).first(corners.size() / 4 * 6)});
}

template <class Index>
void TreePainter::add(const Triangles<Index>& triangles) {
    if (m_recording)
        record(triangles);
    else
        send(triangles);
}

template <class Index>
void TreePainter::send(const Triangles<Index>& triangles) {
    const Matrix& matrix = m_inherited.matrix;
    const auto alpha = static_cast<float>(m_inherited.alpha);
    const std::size_t firstVertex = m_batch.vertices.size();
    m_batch.vertices.resize(firstVertex + triangles.vertices.size());
    GpuVertex* placed = m_batch.vertices.data() + firstVertex;
    for (const Vertex& vertex : triangles.vertices) {
        const Point point = matrix.apply({vertex.x, vertex.y});
        *placed++ = {static_cast<float>(point.x), static_cast<float>(point.y), vertex.u, vertex.v,
                     multiplied(vertex.color, vertex.alpha * alpha)};
    }

    const std::size_t firstIndex = m_batch.indices.size();
    m_batch.indices.resize(firstIndex + triangles.indices.size());
    std::ranges::transform(triangles.indices, m_batch.indices.data() + firstIndex,
                           [&](Index index) { return static_cast<std::uint32_t>(firstVertex + index); });
    const BlendMode mode = triangles.mode == BlendMode::AUTO ? m_inherited.mode : triangles.mode;
    m_batch.closeRun({triangles.page.gpu(), blendOf(mode), triangles.smooth, pixelsOf(m_inherited.clip)});
}

template <class Index>
void TreePainter::record(const Triangles<Index>& triangles) {
    Snapshot& snapshot = *m_recording;
    const BlendMode mode = triangles.mode == BlendMode::AUTO ? m_inherited.mode : triangles.mode;
    const Snapshot::Run* last = snapshot.runs.empty() ? nullptr : &snapshot.runs.back();
    if (!last || last->page.get() != &triangles.page || last->mode != mode || last->smooth != triangles.smooth ||
        last->clip != m_inherited.clip)
        snapshot.runs.push_back({TextureLink(std::const_pointer_cast<Texture>(triangles.page.shared_from_this())), mode,
                                 triangles.smooth, m_inherited.clip, snapshot.vertices.size(),
                                 snapshot.indices.size()});
    const std::size_t firstVertex = snapshot.vertices.size() - snapshot.runs.back().firstVertex;
    for (Vertex vertex : triangles.vertices) {
        const Point point = m_inherited.matrix.apply({vertex.x, vertex.y});
        vertex.x = static_cast<float>(point.x);
        vertex.y = static_cast<float>(point.y);
        vertex.alpha *= static_cast<float>(m_inherited.alpha);
        snapshot.vertices.push_back(vertex);
    }
    for (const Index index : triangles.indices)
        snapshot.indices.push_back(static_cast<std::uint32_t>(firstVertex + index));
}

Bitmap drawToBitmap(const DisplayNode& tree, int width, int height, double scale) {
    const auto target = Texture::renderTarget(width, height);
    TreePainter().drawInto(*target, tree, scale);
    return target->read();
}

} // namespace quintfell
