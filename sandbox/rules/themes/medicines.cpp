// A medicine is used from the shelf, or bought for one cat and used at once.

#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/themes.h"

namespace quintfell::rules {

namespace {

HomeCatState ailmentOf(const Numbers& medicine) {
    return HOME_CAT_STATE_NAMES.fromStr(medicine["cures"].text());
}

// Both ways of using a medicine end here and differ only in the cost. The cat's health must be
// exactly what the medicine cures, so a medicine for comas is refused for an injured cat.
void treat(const Numbers& medicine, const Goods& cost, Turn& turn, const Action& action) {
    Item* cat = turn.home.find(action.receiver(), Type::debug_cat);
    require(cat && healthOf(*cat) == ailmentOf(medicine));
    turn.pay(cost);
    // A medicine without "heals" cures at once; one with it brings the end of the timer nearer. If
    // 30 minutes are left and it heals 20, the cat stays ill for 10 more, and a second dose cures
    // it. Such a medicine needs a cat with a timer, so it suits injuries and not comas.
    const bool isPartial = medicine.has("heals");
    if (isPartial)
        cat->timer->end -= medicine["heals"].duration();
    const bool recovers = !isPartial || cat->timer->end <= turn.now;
    if (recovers)
        cure(turn, *cat);
    // The ailment is read from the medicine, because the cat may be healthy by now. The flag tells
    // whether it is.
    turn.home.notify(ailmentOf(medicine) == HomeCatState::Injured ? HomeNotificationType::InjuryTherapy
                                                                  : HomeNotificationType::ComaTherapy,
                     {.arg1 = cat->id, .flag1 = recovers});
}

void addMedicine(RuleBook& book, const Numbers& medicine) {
    const std::string name = medicine.key();
    const auto type = static_cast<Type>(packedTypeOf(name));
    const Amount price = goodsOf(medicine["price"]).at(0);
    const bool isForInjuries = ailmentOf(medicine) == HomeCatState::Injured;
    book.describe(type, isForInjuries ? HomeItemClass::injuryMedicine : HomeItemClass::comaMedicine)
        .resource("style", styleOfGoods(name));
    book.moveIn.emplace_back(name, [=](Turn& turn) { turn.home.add(type); });
    book.refresh.emplace_back([=](Turn& turn) {
        Item& item = turn.home.the(type);
        item.num1 = turn.player.held(name);
        item.nums = {{"priceType", price.packedType()}, {"priceNum", price.num}};
    });
    // From the shelf, the cost is one piece of the medicine itself.
    book.actions[{type, ActionChoice::Activate}] = [=](Turn& turn, Item&, const Action& action) {
        treat(medicine, {{name, 1}}, turn, action);
    };
    // Here the cost is the price, and the player's stock of the medicine isn't touched.
    book.actions[{type, ActionChoice::BuyAndActivate}] = [=](Turn& turn, Item&, const Action& action) {
        treat(medicine, {price}, turn, action);
    };
}

} // namespace

void addMedicines(RuleBook& book) {
    for (const Numbers& medicine : numbers("medicines").entries())
        addMedicine(book, medicine);
}

} // namespace quintfell::rules
