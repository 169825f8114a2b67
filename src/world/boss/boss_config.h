#pragma once

#include "ui/action/ui_action.h"
#include "world/cat/anim_variator_desc.h"

#include <string>
#include <vector>

namespace quintfell {

struct FighterWalk {
    std::string anim;
    double speed = 0; // units a frame, for a cat of scale 1
};

// One strikes, and the other reacts some frames later.
struct Blow {
    std::string fighterAnim;
    std::string bossAnim;
    int delay = 0;
};

// A way on which cats come to the boss, and what may happen at its end. None of its lists is empty.
struct FighterPath {
    Point fromDir;  // from its end towards the edge of the stage
    Point toOffset; // its end, from the boss
    bool horizontalFlip = false;
    std::vector<AnimVariatorDesc> fighterIdleVariators;
    std::vector<FighterWalk> fighterWalks;
    std::vector<Blow> strikes;
    std::vector<Blow> counterStrikes;
};

// What the lair looks like, and the moves of which a battle is made.
struct BossConfig {
    static BossConfig read(const Archive& archive);

    std::string back;
    Rectangle backRect;
    std::vector<std::string> hud;
    int hitHPInterpolationDuration = 0;
    Point bossPos; // in fractions of the stage
    AnimVariatorDesc bossIdleVariator;
    std::string bossDefeatedStartAnim;
    AnimVariatorDesc bossDefeatedVariator;
    std::string bossDefeatedWindow;
    AnimVariatorDesc bossSurvivedVariator;
    std::string bossSurvivedWindow;
    int fightersInterval = 0;
    int afterBattlePause = 0;
    std::vector<FighterPath> fighterPathes;
    UIActions backButtonActions;
};

} // namespace quintfell
