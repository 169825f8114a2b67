#include "world/map/grid.h"

#include "core/math/numbers.h"

namespace quintfell {

Grid::Tile::Tile(const Road::Tile& tile, DisplayNode& layer)
    : m_foot{tile.foot.x + toInt32(tile.config->offsetX), tile.foot.y},
      m_picture(tile.config->res),
      m_pictureCame(m_picture.setOnResUpdateCallBack([this] { place(); })) {
    m_picture.node().attachTo(layer);
    place();
}

void Grid::Tile::place() {
    const Rectangle bounds = m_picture.originalBounds();
    m_picture.move(m_foot.x - bounds.width / 2, m_foot.y - bounds.height);
}

Grid::Grid(const MapConfig& config, const Road& road, std::uint32_t seed, int level)
    : m_diamonds{config.tileSize}, m_rowsOnScreen(road.rowsOnScreen()), m_columnsOnScreen(road.columnsOnScreen()) {
    const Point offset = road.gridOffsetByBossLevel(level);
    m_canvas.setTransform(Transform::scaling(road.scale(), road.scale()).translate(offset.x, offset.y));
    for (const Road::Tile& tile : road.tiles(seed, level))
        m_tiles.emplace_back(tile, m_canvas);
    m_outlines.attachTo(m_canvas);
}

void Grid::showDebug(bool show) {
    m_outlines.reset();
    if (!show || m_tiles.empty())
        return;
    for (int row = 0; row <= m_rowsOnScreen; ++row)
        for (int column = 0; column <= m_columnsOnScreen; ++column)
            outline(m_diamonds.pointToCell(m_canvas.globalToLocal(m_diamonds.rowColumnToPoint(row, column))));
}

// Draws the outline just inside the cell, so that the lines of neighbouring cells stay apart.
void Grid::outline(Point cell) {
    const Point half = m_diamonds.tileSize * 0.5;
    const Point bottom = m_diamonds.cellToPoint(cell) - Point{0, 1};
    const Point left = bottom + Point{1 - half.x, -half.y};
    const Point top = left + Point{half.x - 2, 1 - half.y};
    const Point right = top + Point{half.x - 1, half.y - 1};
    m_outlines.addLine(bottom, left, 0xFF0000);
    m_outlines.addLine(left, top, 0x00FF00);
    m_outlines.addLine(top, right, 0x0000FF);
    m_outlines.addLine(right, bottom, WHITE);
}

} // namespace quintfell
