#include "game/modules/daily_bonus_manager.h"

#include "protocol/MsgConfig.pb.h"

namespace quintfell {

void DailyBonusManager::applySharedConfig(const MsgConfig::SharedConfig& config, const StylesLib& styles) {
    m_days.clear();
    for (const MsgConfig::ProtoItemUnit& day : config.daily_bonus())
        m_days.push_back(ItemUnit::tryCreate(day.packed_type(), day.num(), styles));
}

const ItemUnit* DailyBonusManager::findDay(int index) const {
    return index >= 0 && index < std::ssize(m_days) && m_days[index] ? &*m_days[index] : nullptr;
}

int DailyBonusManager::indexOfCurrentDay() const {
    const DailyBonus* agent = m_agent.objectOrNull();
    return agent ? agent->day() : -1;
}

bool DailyBonusManager::isReadyToCollect() const {
    const DailyBonus* agent = m_agent.objectOrNull();
    return agent && agent->isReadyToCollect();
}

void DailyBonusManager::collect() {
    if (DailyBonus* agent = m_agent.objectOrNull())
        agent->collect();
}

} // namespace quintfell
