/*
 * Converts between points and diamond cells, and lays out the tiles of the road for a level. The
 * constructor fixes the scale, from which the numbers of rows and columns follow. tiles() uses
 * them to choose a range of rows, and addRow() fills each row from a generator of its own. The
 * feet of the tiles are unscaled, and y grows downwards, so a higher row has a smaller y.
 */
#include "world/map/road.h"

#include "core/math/numbers.h"
#include "core/random/random.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

// With tiles of 100 by 50, cell (1, 0) has its point at (50, 25), and pointToCell() turns that
// back into (1, 0).
Point Diamonds::cellToPoint(Point cell) const {
    return {std::floor((cell.x - cell.y) * tileSize.x / 2), std::floor((cell.x + cell.y) * tileSize.y / 2)};
}

Point Diamonds::pointToCell(Point point) const {
    const Point cell = pointToCellFloat(point);
    return {std::ceil(cell.x), std::ceil(cell.y)};
}

Point Diamonds::pointToCellFloat(Point point) const {
    const Point inTiles{point.x / tileSize.x, point.y / tileSize.y};
    return {inTiles.x + inTiles.y, inTiles.y - inTiles.x};
}

Point Diamonds::rowColumnToPoint(int row, int column) const {
    return {column * tileSize.x, row * tileSize.y / 2};
}

// Looks up the cell one unit to the right of the point, because the point may be a corner of several cells.
Point Diamonds::rowColumnToCell(int row, int column) const {
    return pointToCell(rowColumnToPoint(row, column) + Point{1, 0});
}

Road::Road(const MapConfig& config, Size stage) : m_config(config), m_stage(stage) {
    if (config.resolution.x > 0 && config.resolution.y > 0)
        m_scale = std::min({stage.width / config.resolution.x, stage.height / config.resolution.y, 1.0});
}

Point Road::gridOffsetByBossLevel(int level) const {
    // Level 1 puts the origin in the middle of the stage. With a step of (200, -400) and scale
    // 0.5, level 2 moves it by (-100, 200).
    return Point{m_stage.width, m_stage.height} * 0.5 - m_config.levelStep() * m_scale * (level - 1.0);
}

int Road::rowsOnScreen() const {
    return countCovering(m_stage.height, m_config.tileSize.y / 2);
}

int Road::columnsOnScreen() const {
    return countCovering(m_stage.width, m_config.tileSize.x);
}

int Road::countCovering(double stageLength, double stepLength) const {
    // A partly visible step counts as a whole one: a length of 610 and steps of 25 give 24.4,
    // rounded up to 25.
    return m_config.hasRoad() ? toInt32(std::ceil(std::trunc(stageLength) / std::trunc(stepLength * m_scale))) : 0;
}

int Road::columnsToDraw() const {
    const double width =
        (m_stage.width + std::abs(m_config.levelStep().x)) * std::max(m_stage.width / m_config.resolution.x, 1.0);
    return toInt32(std::ceil(width / (m_config.tileSize.x * 0.5 * m_scale)));
}

std::vector<Road::Tile> Road::tiles(std::uint32_t seed, int level) const {
    std::vector<Tile> tiles;
    if (rowsOnScreen() <= 0)
        return tiles;
    // With 16 rows in a level and 24 on the screen, level 2 starts at row 12 + 32 = 44, the top
    // edge once level 3 is reached. It goes down 42 rows to row 2, two below the bottom edge at
    // level 2.
    const std::int32_t firstRow = toInt32(std::ceil(rowsOnScreen() * 0.5 + rowsInLevel() * level));
    const std::int32_t rowsBelow = toInt32(std::ceil(rowsOnScreen() + rowsInLevel()) + 2);
    for (std::int32_t below = 0; below <= rowsBelow; ++below)
        addRow(tiles, seed, wrappedDifference(firstRow, below));
    return tiles;
}

// Adds the tiles from the middle of the road outwards, so that a wider stage only adds tiles at the sides.
void Road::addRow(std::vector<Tile>& tiles, std::uint32_t seed, std::int32_t row) const {
    const Diamonds diamonds{m_config.tileSize};
    const double width = m_config.tileSize.x;
    // Derived from the row and not from the level on show, so a row keeps its tiles when the level
    // changes. With 16 rows in a level, row 40 belongs to level 2, and rows below 16 count as
    // level 1.
    const int level = toInt32(std::max(row / rowsInLevel(), 1.0));
    const double middle = toInt32(toInt32(m_config.levelStep().x / rowsInLevel() * row / width) * width);
    const double y = toInt32(row * m_config.tileSize.y * -0.5);
    LCRandom random(seed + static_cast<std::uint32_t>(row));
    const auto add = [&](int column) {
        const Point cell = diamonds.pointToCell({middle + column * width + 1, y});
        tiles.push_back({diamonds.cellToPoint(cell), &m_config.randomTile(random, level)});
    };
    add(0);
    for (int column = 1; column <= columnsToDraw() / 2; ++column) {
        // Both calls draw from the same generator, so swapping them would change the landscape.
        add(-column);
        add(column);
    }
}

} // namespace quintfell
