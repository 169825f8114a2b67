// The boss at the end of the road. When it is defeated, a stronger one takes its place at once.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>
#include <numeric>

namespace quintfell::rules {

namespace {

constexpr std::int32_t BOSS_IS_READY = 1;
constexpr std::int32_t BOSS_RESTS = 2;
constexpr std::int32_t HIGHEST_BOSS_LEVEL = 999;

// One cat's part in an attack. The pointer leads to the item in the home, so that the outcome can
// change the cat itself.
struct BlowOfCat {
    Item* cat;
    std::int32_t damage;
};

// Derives the hit points in num2, the state and the price from the level in num1 and the timer.
// The level must be at least 1, which the moveIn rule and the cheat ensure.
void refreshBoss(Turn& turn) {
    Item& boss = turn.home.the(Type::debug_boss);
    const Numbers listed = numbers("boss.hitPoints");
    // Levels beyond the list use its last row plus a fixed amount for each further level: with 10
    // rows, level 13 gets row 10 plus 3 times moreHitPoints.
    const std::int32_t row = std::min(boss.num1, listed.size());
    boss.num2 = listed.at(row - 1).integer() + (boss.num1 - row) * numbers("boss.moreHitPoints").integer();
    boss.state = boss.timer ? BOSS_RESTS : BOSS_IS_READY;
    boss.nums["coinsToSkipTimer"] = numbers("boss.skipPrice").integer();
}

std::int32_t rollDamage(const Turn& turn, const Item& cat) {
    const Numbers damage = numbers("boss.damage");
    const std::int32_t spread = damage["spread"].integer();
    const std::int32_t percent =
        100 + cat.nums.at("skillAttack") * damage["perAttackSkill"].integer() + turn.dice(2 * spread + 1) - spread;
    return (damage["byLevel"].at(cat.num1 - 1).integer() * percent + 50) / 100;
}

void appendCounted(std::vector<std::int32_t>& args, const Goods& goods) {
    // The count comes first, so that a reader of the flat list can tell where one group of goods
    // ends.
    args.push_back(static_cast<std::int32_t>(goods.size()));
    std::ranges::copy(pairsOf(goods), std::back_inserter(args));
}

void defeatBoss(Turn& turn, Item& boss, const std::vector<BlowOfCat>& blows) {
    const Numbers own = numbers("boss");
    // With a growth of 10, level 3 turns 50 into 50 * 120 / 100 = 60. The level is read at each
    // call, so it may rise only after the last use.
    const auto grown = [&](std::int32_t num) { return num * (100 + (boss.num1 - 1) * own["growth"].integer()) / 100; };
    Goods reward = goodsOf(own["reward"]);
    for (Amount& amount : reward)
        amount.num = grown(amount.num);
    // The extras take turns: with 4 entries, levels 1 and 5 both get the first.
    const Goods extra = goodsOf(own["extras"].at((boss.num1 - 1) % own["extras"].size()));

    Notice notice{.arg1 = boss.num2, .arg2 = grown(own["exp"].integer()), .arg3 = grown(own["points"].integer())};
    appendCounted(notice.args, reward);
    appendCounted(notice.args, extra);
    // gainExp raises the cat while the notice is built, and the notice tells what was really
    // gained, which is less at the top of a grade.
    for (const auto& [cat, damage] : blows)
        notice.args.insert(notice.args.end(), {cat->id, damage, gainExp(*cat, grown(own["catExp"].integer()))});
    turn.give(reward);
    turn.give(extra);
    turn.give({{"exp", notice.arg2}});
    turn.points += notice.arg3;
    turn.count("boss");
    turn.home.notify(HomeNotificationType::BossDefeated, std::move(notice));
    boss.num1 = std::min(boss.num1 + 1, HIGHEST_BOSS_LEVEL);
}

void loseToBoss(Turn& turn, Item& boss, const std::vector<BlowOfCat>& blows) {
    Notice notice{.arg1 = boss.num2};
    for (const auto& [cat, damage] : blows)
        notice.args.insert(notice.args.end(), {cat->id, damage});
    turn.home.notify(HomeNotificationType::BossSurvived, std::move(notice));
    // The blows follow the order of healthyCats, highest level first, so the last one is from the
    // lowest cat that fought. The list must not be empty.
    setHealth(turn, *blows.back().cat, HomeCatState::Injured);
    turn.startTimer(boss, numbers("boss.restTime").duration());
}

void attackBoss(Turn& turn, Item& boss, const Action&) {
    require(!boss.timer && !turn.player.raid);
    // Caps each blow: with 500 hit points and 30 percent, a cat does at most 150, so it takes at
    // least 4 cats to win.
    const std::int32_t mostDamage = boss.num2 * numbers("boss.mostDamage").integer() / 100;
    std::vector<BlowOfCat> blows;
    for (Item* cat : healthyCats(turn))
        if (std::ssize(blows) < numbers("boss.mostCats").integer())
            blows.push_back({cat, std::min(rollDamage(turn, *cat), mostDamage)});
    require(!blows.empty(), HomeNotificationType::NoArmyForBossAttack);
    turn.pay({{"energy", numbers("boss.energy").integer()}});
    if (std::transform_reduce(blows.begin(), blows.end(), 0, std::plus(), std::mem_fn(&BlowOfCat::damage)) >= boss.num2)
        defeatBoss(turn, boss, blows);
    else
        loseToBoss(turn, boss, blows);
}

void wakeBoss(Turn& turn, Item& boss, const Action&) {
    require(boss.timer.has_value());
    // refreshBoss has stored this price in the item, so the player pays what was shown.
    turn.pay({{"coins", boss.nums["coinsToSkipTimer"]}});
    turn.count("skip");
    boss.timer.reset();
}

} // namespace

void addBoss(RuleBook& book) {
    book.config.set_boss_energy_price(numbers("boss.energy").integer());
    book.describe(Type::debug_boss, HomeItemClass::boss).flag("active", {BOSS_IS_READY});
    book.moveIn.emplace_back("boss", [](Turn& turn) { turn.home.add(Type::debug_boss).num1 = 1; });
    book.refresh.emplace_back(refreshBoss);
    book.actions[{Type::debug_boss, ActionChoice::Activate}] = attackBoss;
    book.actions[{Type::debug_boss, ActionChoice::SkipTimer}] = wakeBoss;
    book.cheats[Type::debug_boss] = [](Turn& turn, std::int32_t level) {
        // Sets the level alone; the next refresh derives the hit points from it.
        turn.home.the(Type::debug_boss).num1 = std::clamp(level, 1, HIGHEST_BOSS_LEVEL);
    };
}

} // namespace quintfell::rules
