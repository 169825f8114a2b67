#include "world/map/map_config.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/random/random.h"

#include <algorithm>
#include <numeric>

namespace quintfell {

static TileConfig readTile(const Archive& archive) {
    const Archive weight = archive.getDesc("weight");
    return {archive.getString("res"), weight.getNumber("0"), weight.getNumber("1"), archive.getNumber("x")};
}

static Rectangle percentOf(Point resolution, const Rectangle& part) {
    return {resolution.x * part.x / 100, resolution.y * part.y / 100, resolution.x * part.width / 100,
            resolution.y * part.height / 100};
}

MapConfig MapConfig::read(const Archive& archive) {
    const Point resolution = archive.getPoint("resolution");
    const auto sectorAt = [&, size = archive.getPoint("sectorSize")](Point corner) {
        return percentOf(resolution, {corner.x, corner.y, size.x, size.y});
    };
    MapConfig config{
        .hud = textsOf(archive.getArray("hud")),
        .maxLevel = std::max(archive.getInteger("maxLevel"), 1),
        .tileSize = archive.getPoint("tileSize"),
        .resolution = resolution,
        .playerSector = sectorAt(archive.getPoint("playerSector")),
        .bossSector = sectorAt(archive.getPoint("bossSector")),
        .enemiesSector = percentOf(resolution, archive.getRectangle("enemiesSector")),
        .scrollFrames = archive.getInteger("scrollFrames"),
        .framesPerJump = archive.getInteger("framesPerJump"),
        .jumpWidth = archive.getInteger("jumpWidth"),
        .jumpHeight = archive.getInteger("jumpHeight"),
        .playerPinBounds = archive.getRectangle("playerPinBounds"),
        .enemyPinBounds = archive.getRectangle("enemyPinBounds"),
        .bossPinBounds = archive.getRectangle("bossPinBounds"),
        .enemiesGridSize = archive.getPoint("enemiesGridSize"),
        .backButtonActions = UIAction::createList(archive, "backButtonActions"),
    };
    for (const Archive& tile : archive.getDescs("tiles"))
        config.tiles.push_back(readTile(tile));
    if (!config.hasRoad())
        Logger::warning("[MapConfig] no road: it needs tiles, their size, a resolution and the boss above the player");
    if (!config.hasCells())
        Logger::warning("[MapConfig] no place for opponents: their grid has no cells");
    return config;
}

bool MapConfig::hasRoad() const {
    return !tiles.empty() && tileSize.x > 0 && tileSize.y > 0 && resolution.x > 0 && resolution.y > 0 &&
           levelStep().y < 0;
}

const TileConfig& MapConfig::randomTile(LCRandom& random, int level) const {
    const auto addWeight = [&](std::int32_t sum, const TileConfig& tile) {
        return toInt32(sum +
                       (tile.weightFrom + (tile.weightTill - tile.weightFrom) * std::min(level, maxLevel) / maxLevel));
    };
    const std::int32_t draw = random.range32(0, std::accumulate(tiles.begin(), tiles.end(), 0, addWeight));
    std::int32_t sum = 0;
    for (const TileConfig& tile : tiles) {
        sum = addWeight(sum, tile);
        if (sum >= draw)
            return tile;
    }
    return tiles.front();
}

} // namespace quintfell
