/*
 * Follows an injured or unconscious cat until it is well again, by a held medicine, a bought one
 * or mere waiting. Each test sets goods and health at the server, taps through the cat menu and
 * then compares the screen with what the server holds. The menu closes by itself once the cat is
 * well, so its absence is the sign of a cure.
 */
#include "tests/playthrough/cats/cat_story.h"

namespace quintfell {

using Curing = CatStory;

TEST_F(Curing, ABandageShortensAnInjuryAndATonicEndsIt) {
    start();
    tap(cat(2));
    see(containing("Injured."));
    see(Target("2").near("Bandage"));
    see(Target("1").near("Tonic"));
    step("menu");

    tap(picture("ui_icon_bandage"));
    see(containing("1:5"));
    step("bandaged");
    EXPECT_EQ(player().held("bandage"), 1);

    tap(picture("ui_icon_tonic"));
    seeNo(window("window_cat_menu"));
    step("cured");
    EXPECT_EQ(player().held("tonic"), 0);

    tap(cat(2));
    see("Merge");
    // Seeing "Merge" first proves that the new menu is up, since a missing text would prove
    // nothing on a menu that isn't there yet.
    EXPECT_FALSE(sees(containing("Injured.")));
}

TEST_F(Curing, AMedicineThatIsNotHeldIsBoughtWhenTheCoinsSuffice) {
    hold("coins", 7);
    arrange([](rules::Turn& turn) {
        rules::setHealth(turn, *turn.home.all(HomeItemType::debug_cat)[3], HomeCatState::InComa);
    });
    start();
    scrollTo(picture("field_wish_salts"));
    tap(cat(3));
    see(containing("Out cold!"));
    step("menu");
    tap(picture("ui_icon_smelling_salts"));
    see("Smelling salts");
    see(Target("8").in("window_buy_lot"));
    step("offer");
    tap("Buy and use");
    readMessage("Not enough coins");
    EXPECT_EQ(player().held("coins"), 7);

    hold("coins", 10);
    tap(picture("ui_icon_smelling_salts"));
    tap("Buy and use");
    seeNo(window("window_cat_menu"));
    step("waking");
    // The salts cost 8 coins: 7 are refused and stay untouched, while 10 leave 2.
    EXPECT_EQ(player().held("coins"), 2);
    seeNo(picture("field_wish_salts"));
}

TEST_F(Curing, AnInjuryHealsByItselfUnderAnOpenMenuAndAnOffer) {
    hold("tonic", 0);
    start();
    tap(cat(2));
    see(containing("Injured."));
    see(picture("ui_icon_clock"));
    tap(picture("ui_icon_tonic"));
    see("Buy and use");
    pass(4min);
    // Nobody taps here, so the healing alone must close the offer and the menu below it.
    seeNo("Buy and use");
    seeNo(window("window_cat_menu"));
    seeNo(picture("ui_icon_clock"));
}

} // namespace quintfell
