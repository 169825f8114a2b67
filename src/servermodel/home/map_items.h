#pragma once

#include "servermodel/typed_item.h"
#include "servermodel/user_id.h"

#include <cstdint>
#include <string>
#include <vector>

namespace quintfell {

// The boss at the end of the road. The timer is that of its rest after a fight.
class Boss final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::int32_t level() const { return item().num1(); }
    std::int32_t hp() const { return item().num2(); }
    bool isReady() const { return item().descBool("active"); }
    std::int32_t skipCooldownPriceCoins() const { return item().num("coinsToSkipTimer"); }

    TimerBoost cooldownBoost();

    void attack() { sendGuarded(action(ActionChoice::Activate)); }
    void skipCooldown() { send(action(ActionChoice::SkipTimer)); }

    std::string debug_report() const override;
};

// The gate through which raids start.
class DevGate final : public TypedItem {
public:
    using TypedItem::TypedItem;

    void raidBot(UserId botId);
    void raid(UserId playerId) { sendGuarded(action(ActionChoice::Activate).withArg3(playerId)); }
    void raidYourself() { sendGuarded(action(ActionChoice::Cheat)); }

    std::string debug_report() const override { return reportAs("DevGate"); }
};

// A raid of another player, or of a bot, on the player's home.
class JournalEntryItem final : public TypedItem {
public:
    using TypedItem::TypedItem;

    // In milliseconds since 1970.
    std::uint64_t timestamp() const { return item().long3().value_or(0); }

    // The attacker, or 0 for a bot.
    UserId enemyId() const { return item().long4().value_or(0); }

    std::vector<std::int32_t> killedCatLevels() const { return item().prefixedNums("killedCatLevel"); }
    std::vector<std::int32_t> stolenFishBoxSizes() const { return item().prefixedNums("stolenFishBoxSize"); }

    void revenge() { sendGuarded(action(ActionChoice::Activate)); }

    std::string debug_report() const override;
};

} // namespace quintfell
