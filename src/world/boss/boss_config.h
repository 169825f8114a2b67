#pragma once

#include "ui/action/ui_action.h"
#include "world/cat/anim_variator_desc.h"

#include <string>
#include <vector>

namespace quintfell {

struct FighterWalk {
    std::string anim;
    double speed = 0; // in units per frame, for a cat of scale 1
};

// The animations of a blow. The attacker's begins, and the other one follows after the delay, which is in frames.
struct Blow {
    std::string fighterAnim;
    std::string bossAnim;
    int delay = 0;
};

// A path on which cats come to the boss, and the moves to choose from at its end. None of the lists is empty.
struct FighterPath {
    Point fromDir;  // the direction from the end of the path to the edge of the stage
    Point toOffset; // the end of the path, relative to the boss
    bool horizontalFlip = false;
    std::vector<AnimVariatorDesc> fighterIdleVariators;
    std::vector<FighterWalk> fighterWalks;
    std::vector<Blow> strikes;
    std::vector<Blow> counterStrikes;
};

// The look of the lair, and the moves that battles are made of.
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
