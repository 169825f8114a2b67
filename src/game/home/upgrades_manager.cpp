#include "game/home/upgrades_manager.h"

#include "core/collection/entry.h"
#include "core/math/numbers.h"
#include "protocol/MsgConfig.pb.h"

namespace quintfell {

void UpgradesManager::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    for (const auto& type : config.upgrades_map()) {
        std::vector<UpgradeDesc>& steps = m_upgrades[type.type_id()];
        steps.clear();
        for (const auto& step : type.upgrades())
            steps.push_back({.playerLevelToUnlock = step.player_level_to_unlock(),
                             .price = ItemUnit::fromProtoVec(step.price(), styles),
                             .duration = static_cast<double>(step.time())});
    }
}

const UpgradeDesc* UpgradesManager::findUpgrade(std::int32_t typeId, int currentLevel) const {
    const auto steps = m_upgrades.find(typeId);
    return steps != m_upgrades.end() ? entry(steps->second, wrappedDifference(currentLevel, 1)) : nullptr;
}

} // namespace quintfell
