#pragma once

#include "world/map/map_config.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

class QuadBatch;

// Where the pins stand. All of it follows from seeds and the level. The player stands where the last boss stood;
// each opponent gets a cell of a grid, in which it keeps clear of both.
class PinsPositionManager {
public:
    // The configuration outlives it.
    PinsPositionManager(const MapConfig& config, std::uint32_t mapSeed) : m_config(config), m_mapSeed(mapSeed) {}

    // Another grid takes all places away.
    void refreshEnemiesGridSettings();
    void resetScale(double scale, Size screen);

    // On the screen.
    Point playerPosition(int level) const;
    Point bossPosition(int level) const;

    // An opponent keeps its place until it is released. None when no cell is left.
    std::optional<Point> enemyPosition(const std::string& key, std::uint32_t seed, int level);
    void releasePin(const std::string& key);

    // Takes all places away, and frees the cells that were lost to the player and the boss.
    void cleanup();

    void drawSectors(QuadBatch& target) const;

private:
    struct Cell {
        int column;
        int row;
    };

    struct Place {
        Cell cell;
        Point inSector; // not scaled
    };

    struct GridSettings {
        Size sector;
        int columns = 0;
        int rows = 0;

        friend bool operator==(const GridSettings&, const GridSettings&) = default;
    };

    Point screenCorner(const Rectangle& sector) const { return m_margin + Point{sector.x, sector.y} * m_scale; }
    Point positionInSector(std::uint32_t step) const;
    Rectangle boxAmongEnemies(const Rectangle& sector, std::uint32_t step, const Rectangle& bounds) const;
    std::optional<Place> findEnemyPositionInSector(std::uint32_t seed, std::uint32_t level);

    const MapConfig& m_config;
    std::uint32_t m_mapSeed;
    double m_scale = 1;
    Point m_margin;
    GridSettings m_grid;
    std::vector<Cell> m_freeCells;
    std::map<std::string, Place> m_places;
};

} // namespace quintfell
