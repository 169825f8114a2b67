#pragma once

#include "world/map/map_config.h"

#include <cstdint>
#include <vector>

namespace quintfell {

// A grid of cells shaped like diamonds. The point of a cell is its bottom corner.
struct Diamonds {
    Point cellToPoint(Point cell) const;
    Point pointToCell(Point point) const;

    // Like pointToCell(), but not rounded up.
    Point pointToCellFloat(Point point) const;

    // Both functions count the cells in rows, which are half a tile high, and in columns.
    Point rowColumnToPoint(int row, int column) const;
    Point rowColumnToCell(int row, int column) const;

    Point tileSize;
};

// The road from level to level, as it appears on a stage of the given size. Its rows are half a tile high and are
// counted upwards. Each row has its own seed, so a player finds the same landscape on every visit.
class Road {
public:
    struct Tile {
        Point foot; // the bottom corner of its cell
        const TileConfig* config;
    };

    // The configuration must outlive the road.
    Road(const MapConfig& config, Size stage);

    // The map is scaled down to fit the stage, but never enlarged.
    double scale() const { return m_scale; }

    // Where the origin of the road lies on the stage.
    Point gridOffsetByBossLevel(int level) const;

    // Both numbers are 0 if there is no road to draw.
    int rowsOnScreen() const;
    int columnsOnScreen() const;

    // Returns the tiles that are visible at this level and on the way to the next, from the top row down.
    std::vector<Tile> tiles(std::uint32_t seed, int level) const;

private:
    int countCovering(double stageLength, double stepLength) const;
    double rowsInLevel() const { return -m_config.levelStep().y / (m_config.tileSize.y * 0.5); }
    int columnsToDraw() const;
    void addRow(std::vector<Tile>& tiles, std::uint32_t seed, std::int32_t row) const;

    const MapConfig& m_config;
    Size m_stage;
    double m_scale = 1;
};

} // namespace quintfell
