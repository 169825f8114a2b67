#pragma once

#include "protocol/messages.h"
#include "servermodel/config/item_unit.h"

#include <cstdint>
#include <map>
#include <vector>

namespace quintfell {

// The upgrade of a construction from one level to the next.
struct UpgradeDesc {
    int playerLevelToUnlock = 0;
    ItemUnits price;
    double duration = 0; // in milliseconds
};

// The upgrades of each type of construction.
class UpgradesManager {
public:
    // Replaces the upgrades of all types that the configuration contains. Other types keep theirs.
    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);

    // Returns the upgrade from this level to the next, or null if there is none. Levels begin at 1.
    const UpgradeDesc* findUpgrade(std::int32_t typeId, int currentLevel) const;

private:
    std::map<std::int32_t, std::vector<UpgradeDesc>> m_upgrades;
};

} // namespace quintfell
