// The cheats of the console, for players who are allowed to cheat.

#include "protocol/MsgCheats.pb.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

constexpr std::uint32_t HIGHEST_TIME_FACTOR = 1000;

void spawn(const RuleBook& book, Turn& turn, const MsgCheats::Spawn& wish) {
    require(turn.player.mayCheat);
    const auto type = static_cast<std::int32_t>(wish.type_id());
    const auto num = static_cast<std::int32_t>(wish.num());
    if (const auto rule = book.spawns.find(static_cast<Type>(type)); rule != book.spawns.end())
        return rule->second(turn, num);
    const std::optional<std::string> name = nameOfGoods(type);
    require(name.has_value());
    turn.give({{*name, num}});
}

// Applies the type's own cheat rule. Without one, sets the amount of goods, or ends the timers of all items of the
// type.
void cheat(const RuleBook& book, Turn& turn, const MsgCheats::Cheat& wish) {
    require(turn.player.mayCheat);
    const auto type = static_cast<std::int32_t>(wish.type_id());
    const auto num = static_cast<std::int32_t>(wish.num());
    if (const auto rule = book.cheats.find(static_cast<Type>(type)); rule != book.cheats.end())
        return rule->second(turn, num);
    if (const std::optional<std::string> name = nameOfGoods(type))
        return turn.set(*name, num);
    for (Item* item : turn.home.all(static_cast<Type>(type)))
        if (item->timer)
            book.finishTimer(turn, *item);
}

void changeTimeFactor(Turn& turn, const MsgCheats::ChangeGameTimeFactor& wish) {
    require(turn.player.mayCheat && wish.id() == turn.player.id);
    require(wish.factor() >= 1 && wish.factor() <= HIGHEST_TIME_FACTOR);
    turn.player.clock = {turn.systemTime, turn.now, static_cast<std::int32_t>(wish.factor())};
}

} // namespace

void addCheats(RuleBook& book) {
    book.onMessage<MsgCheats::Spawn>(std::bind_front(spawn, std::cref(book)));
    book.onMessage<MsgCheats::Cheat>(std::bind_front(cheat, std::cref(book)));
    book.onMessage<MsgCheats::ChangeGameTimeFactor>(changeTimeFactor);
}

} // namespace quintfell::rules
