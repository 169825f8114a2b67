#pragma once

#include "protocol/messages.h"
#include "servermodel/config/item_unit.h"

#include <cstdint>
#include <map>
#include <vector>

namespace quintfell {

// One step of a construction from a level to the next.
struct UpgradeDesc {
    int playerLevelToUnlock = 0;
    ItemUnits price;
    double duration = 0; // milliseconds
};

// The upgrades of each type of construction.
class UpgradesManager {
public:
    // A type that the configuration doesn't name keeps its steps.
    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);

    // The step that leads on from the level, which counts from 1.
    const UpgradeDesc* findUpgrade(std::int32_t typeId, int currentLevel) const;

private:
    std::map<std::int32_t, std::vector<UpgradeDesc>> m_upgrades;
};

} // namespace quintfell
