/*
 * Fills its own quad batch with nine pieces laid out on two independent axes. Setters store a
 * changed value and call build(), which measures the bands, clears the batch and draws every row
 * and column again. The exception is a centre with a hole, which drawAround() splits into parts.
 * Real sizes come from the axes and are up to date after each build.
 */
#include "display/panel/tiled_rect_render.h"

#include <cmath>

namespace quintfell {

void TiledRectRender::setResources(std::span<const Frame, PIECES> frames, bool horizontalFlip, bool verticalFlip) {
    for (std::size_t row = 0; row < 3; ++row)
        for (std::size_t column = 0; column < 3; ++column) {
            // A mirrored panel needs both steps: the frames change places, so the left column
            // takes the right one's, and TileQuad mirrors each picture in itself. Because the
            // exchange happens here, the layout measures the bands as they are shown.
            const std::size_t shownRow = verticalFlip ? 2 - row : row;
            const std::size_t shownColumn = horizontalFlip ? 2 - column : column;
            m_pieces[row * 3 + column] = TileQuad(frames[shownRow * 3 + shownColumn], horizontalFlip, verticalFlip);
        }
    build();
}

void TiledRectRender::setStretchCropMode(TileMode horizontal, TileMode vertical) {
    if (horizontal == m_modeH && vertical == m_modeV)
        return;
    m_modeH = horizontal;
    m_modeV = vertical;
    build();
}

void TiledRectRender::applyColor(Color color) {
    if (color == m_color)
        return;
    m_color = color;
    build();
}

void TiledRectRender::setSize(double width, double height, const std::optional<Rectangle>& hole) {
    // A width of 100.2 becomes 101, and a negative one becomes 0.
    width = std::max(0.0, std::ceil(width));
    height = std::max(0.0, std::ceil(height));
    std::optional<Rectangle> wholeHole;
    if (hole)
        wholeHole = {std::floor(hole->x), std::floor(hole->y), std::ceil(hole->width), std::ceil(hole->height)};
    // Compares rounded values, so a resize that stays within the same whole unit costs no rebuild.
    if (width == m_width && height == m_height && wholeHole == m_hole)
        return;
    m_width = width;
    m_height = height;
    m_hole = wholeHole;
    build();
}

// A band takes its size from the middle piece of the row or column, or from an outer one if that is empty.
static constexpr std::array<std::size_t, 3> SIZED_BY{1, 0, 2};

TiledAxis TiledRectRender::layAcross() const {
    const auto width = [this](std::size_t column) {
        for (const std::size_t row : SIZED_BY)
            if (!piece(row, column).empty())
                return piece(row, column).width();
        // A column without any picture has no width, so its neighbours close up.
        return 0.0;
    };
    return TiledAxis(m_modeH, m_width, {width(0), width(1), width(2)});
}

TiledAxis TiledRectRender::layDown() const {
    const auto height = [this](std::size_t row) {
        for (const std::size_t column : SIZED_BY)
            if (!piece(row, column).empty())
                return piece(row, column).height();
        return 0.0;
    };
    return TiledAxis(m_modeV, m_height, {height(0), height(1), height(2)});
}

void TiledRectRender::build() {
    const TiledAxis across = layAcross();
    const TiledAxis down = layDown();
    m_realWidth = across.realSize();
    m_realHeight = down.realSize();

    // The quads of the previous build must go first, or the new ones would be added to them.
    reset();
    for (std::size_t row = 0; row < 3; ++row) {
        const std::vector<TileSpan> rowSpans = down.band(row);
        for (std::size_t column = 0; column < 3; ++column) {
            const bool center = row == 1 && column == 1;
            if (center && m_hole)
                drawAround(*m_hole, across, down);
            else
                piece(row, column).draw(*this, across.band(column), rowSpans, m_color);
        }
    }
}

void TiledRectRender::drawAround(const Rectangle& openHole, const TiledAxis& across, const TiledAxis& down) {
    const auto drawPart = [&](double left, double right, double top, double bottom) {
        piece(1, 1).draw(*this, across.innerPart(left, right), down.innerPart(top, bottom), m_color);
    };
    const Rectangle center{across.innerFrom(), down.innerFrom(), across.innerTo() - across.innerFrom(),
                           down.innerTo() - down.innerFrom()};
    // Limits the hole to the centre. A hole that lies wholly over corners or edges becomes empty
    // and changes nothing.
    const Rectangle hole = center.intersection(openHole);
    // This test has to precede the one for patterns, since covering the whole centre is the one
    // way to leave out a pattern.
    if (hole == center)
        return;
    // A pattern that repeats in both directions can only be left out as a whole.
    const bool pattern = !across.stretched() && !down.stretched();
    if (hole.empty() || pattern)
        return drawPart(center.x, center.right(), center.y, center.bottom());

    // Four parts remain around the hole. Those that lie along the tiles have the full length, so that as few tiles as
    // possible are cut.
    const bool fullColumns = !down.stretched();
    // Take a centre from 0 to 100 both ways and a hole from 20 to 60 across and 30 to 50 down.
    // With tiles running down, the left and right parts span 0 to 100 down, and the parts above
    // and below span 20 to 60 across. Otherwise the parts above and below span 0 to 100 across,
    // and the side parts 30 to 50 down. Either way the parts do not overlap, so a translucent
    // picture is not drawn twice.
    const Rectangle& sides = fullColumns ? center : hole;
    const Rectangle& strips = fullColumns ? hole : center;
    // Where the hole touches an edge of the centre, the part there has no length. innerPart() then
    // returns no spans and nothing is drawn.
    drawPart(strips.x, strips.right(), center.y, hole.y);
    drawPart(center.x, hole.x, sides.y, sides.bottom());
    drawPart(hole.right(), center.right(), sides.y, sides.bottom());
    drawPart(strips.x, strips.right(), hole.bottom(), center.bottom());
}

} // namespace quintfell
