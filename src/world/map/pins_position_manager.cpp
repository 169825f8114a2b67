/*
 * Turns seeds, a level and the layout of the map into places on the stage. The player's and the
 * boss's places are computed anew at every call, while an opponent's place is drawn once, kept by
 * key in map units and scaled when asked for. A grid cell is free, held by a place, or dropped
 * until cleanup(). Call refreshEnemiesGridSettings() before asking for opponents' places, because
 * no cell is free until then.
 */
#include "world/map/pins_position_manager.h"

#include "core/math/numbers.h"
#include "core/random/random.h"
#include "graphics/quad_batch.h"

namespace quintfell {

static Rectangle movedBy(const Rectangle& box, Point offset) {
    return {box.x + offset.x, box.y + offset.y, box.width, box.height};
}

// The grid starts without columns and rows, so the first call with a real grid also fills the list
// of free cells. Equal settings leave the places alone.
void PinsPositionManager::refreshEnemiesGridSettings() {
    const GridSettings grid{{m_config.enemiesSector.width, m_config.enemiesSector.height},
                            toInt32(m_config.enemiesGridSize.x),
                            toInt32(m_config.enemiesGridSize.y)};
    if (std::exchange(m_grid, grid) != grid)
        cleanup();
}

void PinsPositionManager::resetScale(double scale, Size stage) {
    m_scale = scale;
    // Centres the map: a stage 1000 wide and a map 800 wide at scale 1 leave a margin of 100. A
    // map larger than the stage gets margin 0.
    m_margin = {std::max((stage.width - m_config.resolution.x * scale) / 2, 0.0),
                std::max((stage.height - m_config.resolution.y * scale) / 2, 0.0)};
}

void PinsPositionManager::cleanup() {
    m_places.clear();
    m_freeCells.clear();
    // The order matters, because cells are drawn by their index in this list. Another order would
    // give the same seed other cells.
    for (int column = m_grid.columns; column > 0; --column)
        for (int row = m_grid.rows; row > 0; --row)
            m_freeCells.push_back({column - 1, row - 1});
}

Point PinsPositionManager::playerPosition(int level) const {
    // Level 4 uses step 3, as bossPosition(3) does, so both get the same offset within their
    // sectors.
    return cornerOnStage(m_config.playerSector) + positionInSector(static_cast<std::uint32_t>(level) - 1);
}

Point PinsPositionManager::bossPosition(int level) const {
    return cornerOnStage(m_config.bossSector) + positionInSector(static_cast<std::uint32_t>(level));
}

// Returns a place in the player's or the boss's sector. Both sectors have the same size.
Point PinsPositionManager::positionInSector(std::uint32_t step) const {
    LCRandom random(m_mapSeed + step);
    return {random.range32(0, toInt32(m_config.playerSector.width)) * m_scale,
            random.range32(0, toInt32(m_config.playerSector.height)) * m_scale};
}

// Returns the box that the player's or the boss's pin covers on the stage, seen from the corner of the opponents'
// sector. It is compared with the opponents' boxes, which are in the unscaled units of the map. So the comparison is
// exact only at scale 1.
Rectangle PinsPositionManager::boxAmongEnemies(const Rectangle& sector, std::uint32_t step,
                                               const Rectangle& bounds) const {
    // The margin cancels out here. With the opponents' corner at x 300, this sector's at 100 and
    // an offset of 50, all at scale 1, the box moves by 50 - 200 = -150.
    const Point apart = cornerOnStage(m_config.enemiesSector) - cornerOnStage(sector);
    return movedBy(bounds, positionInSector(step) - Point{std::trunc(apart.x), std::trunc(apart.y)});
}

std::optional<Point> PinsPositionManager::enemyPosition(const std::string& key, std::uint32_t seed, int level) {
    // The seed and the level count only while the key has no place. A failed search stores
    // nothing, so the next call searches again.
    if (!m_places.contains(key)) {
        const std::optional<Place> place = findEnemyPositionInSector(seed, static_cast<std::uint32_t>(level));
        if (!place)
            return std::nullopt;
        m_places.emplace(key, *place);
    }
    return cornerOnStage(m_config.enemiesSector) + m_places.at(key).inSector * m_scale;
}

std::optional<PinsPositionManager::Place> PinsPositionManager::findEnemyPositionInSector(std::uint32_t seed,
                                                                                         std::uint32_t level) {
    const Rectangle player = boxAmongEnemies(m_config.playerSector, level - 1, m_config.playerPinBounds);
    const Rectangle boss = boxAmongEnemies(m_config.bossSector, level, m_config.bossPinBounds);
    const Rectangle& box = m_config.enemyPinBounds;
    LCRandom random(seed + level);
    while (!m_freeCells.empty()) {
        const auto drawn = static_cast<std::size_t>(random.range32(0, static_cast<std::int32_t>(m_freeCells.size())));
        // Moves the last cell into the gap: drawing index 1 from A, B, C, D leaves A, D, C. Every
        // turn shortens the list, so the search ends even if no cell fits.
        const Cell cell = std::exchange(m_freeCells[drawn], Cell(m_freeCells.back()));
        m_freeCells.pop_back();

        const double width = std::trunc(m_grid.sector.width / m_grid.columns);
        const double height = std::trunc(m_grid.sector.height / m_grid.rows);
        // Even rows are shifted by half a cell, like bricks.
        const double left = cell.column * width + (cell.row % 2 == 0 ? width / 2 : 0);
        const double bottom = (cell.row + 1) * height;
        // Horizontally, the box and not the pin's origin is fitted into the cell. With left 300, a
        // draw of 10 and box.x -20, the pin stands at 330 and its box begins at 310.
        const Point point{left + random.range32(0, toInt32(width - box.width)) - box.x,
                          bottom - random.range32(0, toInt32(height - box.height)) + box.bottom()};
        if (const Rectangle taken = movedBy(box, point);
            taken.intersection(player).empty() && taken.intersection(boss).empty())
            return Place{cell, point};
    }
    return std::nullopt;
}

void PinsPositionManager::releasePin(const std::string& key) {
    // An unknown key yields an empty node, and then no cell is freed.
    if (const auto place = m_places.extract(key))
        m_freeCells.push_back(place.mapped().cell);
}

void PinsPositionManager::drawSectors(QuadBatch& target) const {
    const auto draw = [&](const Rectangle& sector, Color color) {
        const Point corner = cornerOnStage(sector);
        target.addRectangle({corner.x, corner.y, sector.width * m_scale, sector.height * m_scale}, color, 0.2);
    };
    draw(m_config.playerSector, 0x00FF00);
    draw(m_config.bossSector, 0xFF0000);
    draw(m_config.enemiesSector, 0x0000FF);
}

} // namespace quintfell
