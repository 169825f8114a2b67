#pragma once

#include "core/collection/quasi_singleton.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/config/styles_lib.h"
#include "servermodel/modules/daily_bonus.h"

namespace quintfell {

// The rewards for returning each day, and the player's current day.
class DailyBonusManager {
public:
    IObservable& changed() { return m_agent.changed(); }

    void applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles);
    void updateAgent(DailyBonus& agent) { m_agent.updateObject(agent); }
    void removeAgent(DailyBonus& agent) { m_agent.removeObject(agent); }

    // Returns null if there is no such day, and also if its reward has no style. Such a day keeps its place in the
    // list, so that the numbers match the server's.
    const ItemUnit* findDay(int index) const;
    bool isLastDay(int index) const { return index == std::ssize(m_days) - 1; }

    // Returns -1 while the server hasn't sent the day.
    int indexOfCurrentDay() const;
    bool isReadyToCollect() const;
    void collect();

private:
    QuasiSingleton<DailyBonus> m_agent{"DailyBonusManager.agent", true};
    std::vector<std::optional<ItemUnit>> m_days;
};

} // namespace quintfell
