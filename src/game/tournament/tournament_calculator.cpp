/*
 * Stores the reward grades from the server and works out what a place wins from each. The grades
 * are walked from best to worst, and each begins where the one before it ended, so their order in
 * the message matters.
 */
#include "game/tournament/tournament_calculator.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "game/tournament/tournament_neighbor.h"
#include "protocol/MsgTournamentShared.pb.h"
#include "servermodel/config/styles_lib.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

static TournamentRewardItem readRewardItem(const MsgTournamentShared::RewardItemProto& item, const StylesLib& styles) {
    const EarnableDesc* desc = styles.findDesc(item.type_id());
    // The item is kept with a null description, and describeReward skips it later.
    if (!desc)
        Logger::info(concat("[TournamentRewardItem] desc not found for packed type: ", item.type_id()));
    return {item.type_id(), item.min_num(), item.max_num(), desc};
}

// Returns the amount of an item that a place wins. Places are counted from 1. The item's grade has `size` places and
// begins after the first `start` places.
static std::int32_t amountOfReward(const TournamentRewardItem& item, std::int32_t place, std::int32_t start,
                                   std::int32_t size) {
    // The place is better than the whole grade, so it wins the full amount.
    if (place <= start)
        return item.maxNum;
    if (place > wrappedSum(start, size))
        return 0;
    const double phase = TournamentUtil::calcRelativePosition(wrappedDifference(place - 1, start), size);
    // Adding 0.5 before the floor rounds to the nearest whole number: from 10 to 15 at phase 0.5
    // gives 12.5, hence 13. The difference is taken in double so that it can't overflow.
    return toInt32(std::floor(item.minNum + (static_cast<double>(item.maxNum) - item.minNum) * phase + 0.5));
}

std::int32_t TournamentRewardGrade::population(std::int32_t leaguePopulation) const {
    // In a league of 5, a portion of 10 percent would be half a place, so it becomes 1.
    return toInt32(std::max(static_cast<double>(leaguePopulation) * portionPercent / 100, 1.0));
}

void TournamentCalculator::update(const MsgTournamentShared::BatchReply& message, const StylesLib& styles) {
    m_grades.clear();
    for (const MsgTournamentShared::RewardGradeProto& grade : message.reward_grade()) {
        m_grades.push_back({grade.portion_percent(), {}});
        for (const MsgTournamentShared::RewardItemProto& item : grade.item())
            m_grades.back().items.push_back(readRewardItem(item, styles));
    }
}

TournamentReward TournamentCalculator::describeReward(std::int32_t zeroBasedPosition,
                                                      std::int32_t leaguePopulation) const {
    TournamentReward reward;
    const std::int32_t place = wrappedSum(zeroBasedPosition, 1);
    std::int32_t start = 0;
    for (const TournamentRewardGrade& grade : m_grades) {
        // For a league of 100 with portions of 10 and 20 before the last grade, the sizes are 10,
        // 20 and 70. Place 15 then wins nothing from the first grade, a part of the second and all
        // of the third.
        const bool takesTheRest = &grade == &m_grades.back();
        const std::int32_t size =
            takesTheRest ? wrappedDifference(leaguePopulation, start) : grade.population(leaguePopulation);
        // A grade gets its list even if that stays empty, so indexes in the reward match those of
        // the grades.
        ItemUnits& units = reward.emplace_back();
        for (const TournamentRewardItem& item : grade.items)
            if (item.descOrNull)
                units.emplace_back(item.typeId, amountOfReward(item, place, start, size), *item.descOrNull);
        start = wrappedSum(start, size);
    }
    return reward;
}

} // namespace quintfell
