#pragma once

#include "world/map/map_config.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

class QuadBatch;

// Computes the places of the pins from seeds and the level. The player stands where the last boss stood. Each opponent
// gets a cell of a grid, and a place in it that is roughly clear of the player and the boss.
class PinsPositionManager {
public:
    // The configuration must outlive the manager.
    PinsPositionManager(const MapConfig& config, std::uint32_t mapSeed) : m_config(config), m_mapSeed(mapSeed) {}

    // Reads the size of the grid from the configuration. If it has changed, all opponents lose their places.
    void refreshEnemiesGridSettings();
    void resetScale(double scale, Size stage);

    // Both places are in stage coordinates.
    Point playerPosition(int level) const;
    Point bossPosition(int level) const;

    // Returns the opponent's place on the stage, or nothing if no cell is left. The opponent keeps the place until
    // releasePin() or cleanup().
    std::optional<Point> enemyPosition(const std::string& key, std::uint32_t seed, int level);
    void releasePin(const std::string& key);

    // Takes all opponents' places away and frees all cells, also those that were dropped because the player or the boss
    // stands there.
    void cleanup();

    void drawSectors(QuadBatch& target) const;

private:
    struct Cell {
        int column;
        int row;
    };

    struct Place {
        Cell cell;
        Point inSector; // the place in the opponents' sector, not scaled
    };

    struct GridSettings {
        Size sector;
        int columns = 0;
        int rows = 0;

        friend bool operator==(const GridSettings&, const GridSettings&) = default;
    };

    Point cornerOnStage(const Rectangle& sector) const { return m_margin + Point{sector.x, sector.y} * m_scale; }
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
