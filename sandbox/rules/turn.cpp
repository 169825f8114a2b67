/*
 * Changes a player's goods and stamps item lists with their place and time. pay() takes goods by
 * handing give() negative amounts, and give() stores each new total through set(), which doesn't
 * go below 0. A price is checked and taken one kind at a time, so pay() relies on the turn being
 * undone when it refuses.
 */
#include "sandbox/rules/turn.h"

#include "protocol/MsgItems.pb.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

constexpr std::int64_t MOST_HELD = 999'999'999;

std::optional<HomeNotificationType> lackOf(std::string_view goodsName) {
    using enum HomeNotificationType;
    static const ByName<HomeNotificationType> lacks{{"fish", NotEnoughFish},
                                                    {"coins", NotEnoughCoins},
                                                    {"souls", NotEnoughSouls},
                                                    {"stars", NotEnoughStars},
                                                    {"energy", NotEnoughEnergy}};
    const auto found = lacks.find(goodsName);
    return found != lacks.end() ? std::optional(found->second) : std::nullopt;
}

} // namespace

void Turn::give(const Goods& goods) {
    // Adds in 64 bits, so the sum can't overflow before the cap: 999,999,990 held plus 20 gives
    // 999,999,999.
    for (const auto& [name, num] : goods)
        set(name, static_cast<std::int32_t>(std::min(std::int64_t{player.held(name)} + num, MOST_HELD)));
}

void Turn::set(const std::string& goodsName, std::int32_t num) {
    player.goods[numbers("goods")[goodsName].key()] = std::max(num, 0);
}

void Turn::pay(const Goods& price) {
    for (const auto& [name, num] : price) {
        // Goods that lackOf() doesn't list are refused without a reason.
        require(player.held(name) >= num, lackOf(name));
        give({{name, -num}});
    }
}

void Turn::address(MsgItems::ItemList& list, std::uint64_t who) const {
    list.set_who(who);
    list.set_game_time(player.clock.at(systemTime));
    list.set_system_time(systemTime);
    list.set_game_schedule_factor(player.clock.factor);
}

} // namespace quintfell::rules
