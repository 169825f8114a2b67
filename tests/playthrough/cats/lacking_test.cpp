/*
 * Checks what a player is told when fish, energy or fit cats are lacking, and that lacking energy
 * can be bought. The first test reaches its refusal by taps, while the others have the server send
 * one directly.
 */
#include "tests/playthrough/cats/cat_story.h"

namespace quintfell {

class Lacking : public CatStory {
protected:
    // Sends the refusal from the server without the action that would earn it, so no raid or boss
    // has to be played.
    void beTold(HomeNotificationType refusal) {
        arrange([refusal](rules::Turn& turn) { turn.home.notify(refusal); });
    }
};

TEST_F(Lacking, FishForABandage) {
    hold("bandage", 0);
    hold("fish", 29);
    start();
    tap(cat(2));
    tap(picture("ui_icon_bandage"));
    see(picture("ui_icon_fish").in("window_buy_lot"));
    tap("Buy and use");
    readMessage("Not enough fish");
}

TEST_F(Lacking, EnergyIsFilledUpForCoins) {
    hold("energy", 0);
    hold("coins", 1234567);
    start();
    beTold(HomeNotificationType::NotEnoughEnergy);
    see(Target("5").in("window_message_not_enough_energy"));
    step("offer");
    tap("Fill up");
    see("10/10");
    // The price is the 5 that the window shows: 1234567 - 5 = 1234562.
    EXPECT_EQ(player().held("coins"), 1234562);

    arrange([](rules::Turn& turn) { turn.set("energy", 7); });
    see("7/10");
    tap(picture("ui_icon_energy").in("window_hud_home"));
    see(containing("Raids and the Baron take energy."));
    step("counter");
    tap("Fill up");
    see("10/10");
}

TEST_F(Lacking, AnArmyIsWordedForRaidOrBoss) {
    start();
    beTold(HomeNotificationType::NoArmyForRaid);
    see(containing("go raiding"));
    // Both refusals share a title, so only the text can show that they weren't mixed up.
    EXPECT_FALSE(sees(containing("the Baron")));
    readMessage("Nobody is fit to go");

    beTold(HomeNotificationType::NoArmyForBossAttack);
    see(containing("the Baron"));
    EXPECT_FALSE(sees(containing("go raiding")));
    readMessage("Nobody is fit to go");
}

} // namespace quintfell
