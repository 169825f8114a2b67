#pragma once

#include "core/math/geometry.h"
#include "ui/action/ui_action.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

class GameStat;
class GameStatsList;

// What the style of a construction says about its menu, its upgrade window and its marker. Texts are already in the
// player's language. Stats are given by their names, but levelStat is the stat itself.

struct ContextMenuStatDesc {
    explicit ContextMenuStatDesc(const Archive& archive);

    std::string label;
    std::string type; // "gamestat" shows `stat`, "gamestat/gamestat" shows `stat1` and `stat2`
    std::string stat;
    std::string stat1;
    std::string stat2;
};

struct ConstructionMenuButtonDesc {
    explicit ConstructionMenuButtonDesc(const Archive& archive);

    std::string icon;
    std::string text;
    UIActions actions;
};

struct ConstructionContextMenuDesc {
    explicit ConstructionContextMenuDesc(const Archive& archive);

    std::string title;
    std::vector<ContextMenuStatDesc> stats;
    std::vector<ConstructionMenuButtonDesc> buttons;
};

struct UpgradeWindowStatDesc {
    explicit UpgradeWindowStatDesc(const Archive& archive);

    std::string label;
    std::string statCurrent;
    std::string statNext;
    std::string type; // a tag by which the window chooses how to show the line
    std::string statTime;
};

struct UpgradeWindowDesc {
    UpgradeWindowDesc(const Archive& archive, GameStatsList& statsList);

    std::string getTitle(int level) const;

    std::string title; // "{0}" stands for a level
    std::string description;
    std::shared_ptr<GameStat> levelStat;
    std::vector<UpgradeWindowStatDesc> stats;
};

struct WidgetMarkerDesc {
    explicit WidgetMarkerDesc(const Archive& archive);

    std::string image;
    int x;
    int y;
};

} // namespace quintfell
