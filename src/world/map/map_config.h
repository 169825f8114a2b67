#pragma once

#include "core/serialization/archive.h"
#include "ui/action/ui_action.h"

#include <string>
#include <vector>

namespace quintfell {

class LCRandom;

// A kind of tile on the road. Its weight in the random choice goes from `weightFrom` to `weightTill` as the levels
// rise.
struct TileConfig {
    std::string res;
    double weightFrom = 0;
    double weightTill = 0;
    double offsetX = 0;
};

// The look of the map. The description gives the sectors in percent of the resolution; here they are in its units.
struct MapConfig {
    static MapConfig read(const Archive& archive);

    // Returns a random tile by weight, and takes exactly one number from the generator. There must be at least one
    // tile.
    const TileConfig& randomTile(LCRandom& random, int level) const;

    // The way from the player's sector to the boss's, by which the map moves on at each level.
    Point levelStep() const { return {bossSector.x - playerSector.x, bossSector.y - playerSector.y}; }

    bool hasRoad() const;
    bool hasCells() const { return enemiesGridSize.x >= 1 && enemiesGridSize.y >= 1; }

    std::vector<TileConfig> tiles;
    std::vector<std::string> hud;
    int maxLevel = 1;
    Point tileSize;
    Point resolution;
    Rectangle playerSector;
    Rectangle bossSector;
    Rectangle enemiesSector;
    int scrollFrames = 0;
    int framesPerJump = 0;
    int jumpWidth = 0;
    int jumpHeight = 0;
    Rectangle playerPinBounds;
    Rectangle enemyPinBounds;
    Rectangle bossPinBounds;
    Point enemiesGridSize;
    UIActions backButtonActions;
};

} // namespace quintfell
