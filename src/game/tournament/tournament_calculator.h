#pragma once

#include "protocol/messages.h"
#include "servermodel/config/item_unit.h"

#include <vector>

namespace quintfell {

// The goods that each grade gives, the best grade first.
using TournamentReward = std::vector<ItemUnits>;

struct TournamentRewardItem {
    std::int32_t typeId = 0;
    std::int32_t minNum = 0; // the amount for the last place of the grade
    std::int32_t maxNum = 0; // the amount for the first place of the grade
    const EarnableDesc* descOrNull = nullptr;
};

// A group of neighbouring places in the league, and the goods that they win.
struct TournamentRewardGrade {
    // Returns the number of places in the grade, which is at least 1. Doesn't hold for the last grade, which has all
    // remaining places.
    std::int32_t population(std::int32_t leaguePopulation) const;

    std::int32_t portionPercent = 0;
    std::vector<TournamentRewardItem> items;
};

// Computes the reward for a place in the league. A place wins a part of what its own grade gives, and everything that
// the worse grades give.
class TournamentCalculator {
public:
    void update(const MsgTournamentShared::BatchReply& message, const StylesLib& styles);

    // Returns the reward for a place. Goods without a style are left out.
    TournamentReward describeReward(std::int32_t zeroBasedPosition, std::int32_t leaguePopulation) const;

    // Returns the reward for the lowest place in a league of one player. As that is also the first place, it wins the
    // full amount of every grade.
    TournamentReward describeLowestReward() const { return describeReward(0, 1); }

private:
    std::vector<TournamentRewardGrade> m_grades;
};

} // namespace quintfell
