/*
 * Checks when purchase offers appear and what a purchase credits. Purchases are credited directly
 * in a turn, while offers and bonuses are asked for by the client's actions. The coins shown tell
 * in the end what was really given.
 */
#include "sandbox/rules/themes/modules/purchases.h"
#include "tests/sandbox/rules/rules_fixture.h"

namespace quintfell::rules {

class OfferRules : public RulesTest {
protected:
    Notices comeHome() { return act(debug_purchaseOffers, Activate, {.arg1 = 1, .arg2 = 1}); }
    void buy(const char* product) {
        arrange([&](Turn& turn) { creditPurchase(turn, numbers("products")[product]); });
    }
};

TEST_F(OfferRules, NoneComesWhileThePlayerIsTaught) {
    game->surprises = {Surprise::OFFERS};
    for (const Type lesson : {debug_bootstrap, debug_hintHealingAndRevenge}) {
        arrange([&](Turn& turn) {
            Item& item = turn.home.add(lesson);
            item.bit = true;
            EXPECT_FALSE(turn.brings(Surprise::OFFERS));
            // Removed again so that the next lesson and the homecoming below are judged without
            // this one.
            turn.home.remove(item);
        });
    }
    EXPECT_EQ(comeHome(), Notices{PurchaseOfferActivated});
    EXPECT_EQ(comeHome(), Notices{});
}

TEST_F(OfferRules, ABonusIsGivenOnceAndAsItWasDeserved) {
    buy("upsell_small");
    for (int claims = 0; claims < 2; ++claims)
        act(debug_purchaseOffers, Collect, {.arg1 = 3});
    EXPECT_EQ(shown(debug_coins), 30 + 150 + 30);

    // This bonus is not collected by an action. It is in the total of 820 all the same once the
    // next purchase has been credited.
    buy("upsell_medium");
    buy("coins_small");
    EXPECT_EQ(shown(debug_coins), 210 + 400 + 160 + 50) << "the next purchase doesn't wipe out an open claim";
}

TEST_F(OfferRules, TheStarterPackIsNotHadForTheClientsWord) {
    act(debug_starterPack, Default);
    wait(60);
    EXPECT_EQ(shown(debug_coins), 30);
    EXPECT_FALSE(is(debug_starterPack, "disabled"));
}

} // namespace quintfell::rules
