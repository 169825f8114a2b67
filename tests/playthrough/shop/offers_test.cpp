#include "tests/playthrough/shop/shopping.h"

namespace quintfell {

class Offers : public Shopping {
protected:
    void SetUp() override {
        sandbox().game.surprises = {rules::Surprise::OFFERS};
        start();
        waitForStore();
    }

    void goOutAndComeHome() {
        tap("Map");
        see("Home");
        waitForGame();
        tap("Home");
        see("Shop");
        waitForGame();
    }

    const Target offerButton = picture("ui_icon_offer");
};

TEST_F(Offers, BiggerPacksAndTheUsualOnesComeByTurnsEachWithItsBonus) {
    goOutAndComeHome();
    see("A special offer");
    see("+160");
    step("upsell");
    pay("$7.99");
    closeThanks();
    seeNo(window("window_offer"));
    see("590");
    EXPECT_EQ(player().held("tonic"), 1 + 4);

    goOutAndComeHome();
    EXPECT_FALSE(sees(offerButton)) << "the player is left alone for a while";
    pass(3min);
    goOutAndComeHome();
    see("Thanks for coming back");
    see("+90");
    step("frequency");
    pay("$5.99");
    closeThanks();
    see("980");
    seeNo(offerButton);
}

TEST_F(Offers, OneThatIsDeclinedWaitsBehindItsButtonUntilItRunsOut) {
    goOutAndComeHome();
    tap("No, thanks");
    step("button");
    tap(offerButton);
    pay("$2.99", "Cancel");
    see(containing("Nothing was paid"));
    pass(4min);
    seeNo(window("window_offer"));
    seeNo(offerButton);
    EXPECT_EQ(coins(), 30);
}

TEST_F(Offers, TheBonusOfAPurchaseThatIsBrokenOffIsClaimedOnceAtTheNextStart) {
    goOutAndComeHome();
    payAndRestartUnanswered("$24.99");
    pass(2s);
    EXPECT_EQ(coins(), 30 + 1250 + 750);
    EXPECT_EQ(player().held("stars"), 4 + 25);
}

} // namespace quintfell
