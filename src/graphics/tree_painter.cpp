#include "graphics/tree_painter.h"

#include "graphics/display_node.h"
#include "graphics/frame_link_counter.h"
#include "platform/gpu/gpu_device.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quintfell {

// Colours are multiplied by alpha before they are mixed.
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

// Faster than std::lround, for numbers that are not negative.
static GpuColor rounded(float number) {
    const float past = number + 0.5F;
    return static_cast<GpuColor>(past);
}

static GpuColor multiplied(Color color, float alpha) {
    const float opacity = alpha > 0 ? std::min(alpha, 1.0F) : 0; // also when it is no number
    const auto part = [&](int shift) { return rounded(static_cast<float>(color >> shift & 0xFF) * opacity); };
    return part(16) | part(8) << 8 | part(0) << 16 | rounded(opacity * 255) << 24;
}

// Neighbouring rectangles share their edges, so that nothing lies between them.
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
    FrameLinkCounter::noticeDrawn(m_batch);
    FrameLinkCounter::endFrame();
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

// The texture is complete before anything of the picture around it is sent off.
void TreePainter::into(const Texture& target, const std::function<void()>& content) {
    if (!target.loaded())
        return;
    if (m_spareBatches.empty())
        m_spareBatches.emplace_back();
    GpuBatch outerBatch = std::exchange(m_batch, std::move(m_spareBatches.back()));
    m_spareBatches.pop_back();
    const Inherited outer = std::exchange(m_inherited, top());

    m_batch.clear();
    content();
    GpuDevice::instance().draw(m_batch, target.gpu(), 0);
    FrameLinkCounter::noticeDrawn(m_batch);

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
    if (!isClippedAway) {
        node.draw(*this);
        node.drawChildren(*this);
    }
    m_inherited = outer;
}

Point TreePainter::onPixel(Point local) const {
    const Matrix& matrix = m_inherited.matrix;
    const auto differs = [](double left, double right) { return std::abs(left - right) > 1e-6; };
    if (differs(matrix.a, m_scale) || differs(matrix.d, m_scale) || matrix.b != 0 || matrix.c != 0)
        return local;
    const auto moved = [&](double place, double offset) {
        return std::round((place + offset / m_scale) * m_scale) / m_scale - offset / m_scale;
    };
    return {moved(local.x, matrix.tx), moved(local.y, matrix.ty)};
}

void TreePainter::clip(const Rectangle& rectangle) {
    const Rectangle placed = Transform(m_inherited.matrix).calculateBound(rectangle);
    m_inherited.clip = m_inherited.clip ? m_inherited.clip->intersection(placed) : placed;
}

void TreePainter::triangles(const Texture& page, std::span<const Vertex> vertices,
                            std::span<const std::uint16_t> indices, BlendMode mode) {
    send(Triangles<std::uint16_t>{page, mode, vertices, indices});
}

void TreePainter::quads(const Texture& page, std::span<const Vertex> corners, BlendMode mode) {
    while (m_quadIndices.size() / 6 < corners.size() / 4) {
        const auto first = static_cast<std::uint32_t>(m_quadIndices.size() / 6 * 4);
        m_quadIndices.insert(m_quadIndices.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
    }
    send(Triangles<std::uint32_t>{page, mode, corners, std::span(m_quadIndices).first(corners.size() / 4 * 6)});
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
    m_batch.closeRun({triangles.page.gpu(), blendOf(mode), pixelsOf(m_inherited.clip)});
}

Bitmap drawToBitmap(const DisplayNode& tree, int width, int height, double scale) {
    const auto target = Texture::renderTarget(width, height);
    TreePainter().drawInto(*target, tree, scale);
    return target->read();
}

} // namespace quintfell
