#pragma once

#include "core/collection/quasi_singleton.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/config/styles_lib.h"
#include "servermodel/modules/daily_bonus.h"

namespace quintfell {

// The rewards for coming back day after day, and which of them is the player's next.
class DailyBonusManager {
public:
    IObservable& changed() { return m_agent.changed(); }

    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    void updateAgent(DailyBonus& agent) { m_agent.updateObject(agent); }
    void removeAgent(DailyBonus& agent) { m_agent.removeObject(agent); }

    // None also for a day whose reward has no style. It keeps its place, so that days count as the server's do.
    const ItemUnit* findDay(int index) const;
    bool isLastDay(int index) const { return index == std::ssize(m_days) - 1; }

    // -1 while the server names none.
    int indexOfCurrentDay() const;
    bool isReadyToCollect() const;
    void collect();

private:
    QuasiSingleton<DailyBonus> m_agent{"DailyBonusManager.agent", true};
    std::vector<std::optional<ItemUnit>> m_days;
};

} // namespace quintfell
