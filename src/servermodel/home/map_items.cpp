/*
 * Sends the requests for boss cooldowns and bot raids, and writes the reports of bosses and raid
 * journal entries.
 */
#include "servermodel/home/map_items.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/text/date_format.h"

#include <utility>

namespace quintfell {

namespace {

std::string joinedByCommas(const std::vector<std::int32_t>& numbers) {
    std::string text;
    for (const std::int32_t number : numbers)
        text += concat(text.empty() ? "" : ",", number);
    return text;
}

} // namespace

TimerBoost Boss::cooldownBoost() {
    const auto self = share(*this);
    // The price is read when asked for, so it follows the item's updates.
    return {.priceCoins = [self] { return self->skipCooldownPriceCoins(); }, .boost = [self] { self->skipCooldown(); }};
}

std::string Boss::debug_report() const {
    return concat(reportAs("Boss"), " level=", level(), " hp=", hp());
}

void DevGate::raidBot(UserId botId) {
    // The guard is asked here, not through sendGuarded(), because the id is still to be checked
    // before sending.
    if (!passesGuard())
        return;
    // The first argument takes 32 bits. Without this check the id 4294967301 would be cut to 5 and
    // name another bot.
    if (std::in_range<std::int32_t>(botId))
        send(action(ActionChoice::Activate).withArg1(static_cast<std::int32_t>(botId)));
    else
        Logger::warning(concat("[DevGate][raidBot] invalid bot id: ", botId));
}

std::string JournalEntryItem::debug_report() const {
    return concat(reportAs("JournalEntryAgent"), " enemy=", enemyId(),
                  " timestamp=", DateFormat::formatShortDateAndTime(static_cast<double>(timestamp())),
                  " cats=", joinedByCommas(killedCatLevels()), " fish=", joinedByCommas(stolenFishBoxSizes()));
}

} // namespace quintfell
