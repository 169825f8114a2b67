#pragma once

#include "protocol/messages.h"
#include "servermodel/config/item_unit.h"

#include <vector>

namespace quintfell {

// What each grade gives, the best grade first.
using TournamentReward = std::vector<ItemUnits>;

struct TournamentRewardItem {
    std::int32_t typeId = 0;
    std::int32_t minNum = 0; // for the last place of its grade
    std::int32_t maxNum = 0; // for the first
    const EarnableDesc* descOrNull = nullptr;
};

// A share of the league's places, and what they win.
struct TournamentRewardGrade {
    // At least one place.
    std::int32_t population(std::int32_t leaguePopulation) const;

    std::int32_t portionPercent = 0;
    std::vector<TournamentRewardItem> items;
};

// Says what a place in the league is worth: a part of what its own grade gives, and all that the worse ones do.
class TournamentCalculator {
public:
    void update(const MsgTournamentShared::BatchReply& message, const StylesLib& styles);

    // Goods without a style are left out.
    TournamentReward describeReward(std::int32_t zeroBasedPosition, std::int32_t leaguePopulation) const;

    // That of the last place in a league of one, which is the most that there is.
    TournamentReward describeLowestReward() const { return describeReward(0, 1); }

private:
    std::vector<TournamentRewardGrade> m_grades;
};

} // namespace quintfell
