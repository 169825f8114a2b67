#pragma once

#include "world/map/map_config.h"

#include <cstdint>
#include <vector>

namespace quintfell {

// Cells shaped like diamonds. The point of a cell is its bottom corner.
struct Diamonds {
    Point cellToPoint(Point cell) const;
    Point pointToCell(Point point) const;

    // Before it is rounded up.
    Point pointToCellFloat(Point point) const;

    // The cells also lie in rows, half a tile high, and in columns.
    Point rowColumnToPoint(int row, int column) const;
    Point rowColumnToCell(int row, int column) const;

    Point tileSize;
};

// The way from level to level, as one screen shows it. Its rows are half a tile high and count upwards. Each has a seed
// of its own, so a player finds the same landscape on every visit.
class Road {
public:
    struct Tile {
        Point foot; // the bottom corner of its cell
        const TileConfig* config;
    };

    // The configuration outlives it.
    Road(const MapConfig& config, Size screen);

    // The map shrinks to fit, and never grows.
    double scale() const { return m_scale; }

    // Where the origin of the road lies on the screen.
    Point gridOffsetByBossLevel(int level) const;

    // 0 where there is no road to draw.
    int rowsOnScreen() const;
    int columnsOnScreen() const;

    // From the top down: all that is seen at this level and on the way to the next.
    std::vector<Tile> tiles(std::uint32_t seed, int level) const;

private:
    int countCovering(double screenLength, double stepLength) const;
    double rowsInLevel() const { return -m_config.levelStep().y / (m_config.tileSize.y * 0.5); }
    int columnsToDraw() const;
    void addRow(std::vector<Tile>& tiles, std::uint32_t seed, std::int32_t row) const;

    const MapConfig& m_config;
    Size m_screen;
    double m_scale = 1;
};

} // namespace quintfell
