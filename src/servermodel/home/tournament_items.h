#pragma once

#include "servermodel/config/item_unit.h"
#include "servermodel/typed_item.h"

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// The player's rank and points in the running tournament, now and when the player last looked. Ranks begin at 0.
class TournamentController final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t index() const { return item().num1(); }
    std::int32_t league() const { return item().num2(); }
    std::int32_t currentRank() const { return item().num("curRank"); }
    std::int32_t currentPopulation() const { return item().num("curPop"); }
    std::int32_t currentScore() const { return item().num("curScore"); }
    std::int32_t prevRank() const { return item().num("prevRank"); }
    std::int32_t prevPopulation() const { return item().num("prevPop"); }
    std::int32_t prevScore() const { return item().num("prevScore"); }

    Ref<ITimeContext> scheduleTimeContext() const;

    void markAsSeen() { send(action(ActionChoice::MarkRead)); }

    std::string debug_report() const override;
};

// The player's prize from a finished tournament.
class TournamentCup final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t index() const { return item().num1(); }
    std::int32_t league() const { return item().num2(); }
    std::int32_t place() const { return item().num("place"); }
    std::optional<std::string> shareableEntity() const { return item().descStringOrNull("shareableEntity"); }

    // The agent reads the reward at each update.
    const ItemUnits& reward() const { return m_reward; }
    void readReward(const StylesLib& styles) { m_reward = ItemUnit::rewardFromItem(item(), styles); }

    void claim() { send(action(ActionChoice::Collect)); }

    std::string debug_report() const override;

private:
    ItemUnits m_reward;
};

} // namespace quintfell
