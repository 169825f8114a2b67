/*
 * Plays through opening, buying and being refused a lucky box, and compares what the server has
 * given with what the player sees. The server adds a prize at once, while the counters hold it
 * back until the prize is taken or the window closes; heldBack() measures this difference. The
 * tests use arrange() to change the server's side directly, for example to leave the player
 * without a box or to send an answer late.
 */
#include "game/home/home_globals.h"
#include "game/home/materials_manager.h"
#include "game/modules/starter_pack_manager.h"
#include "protocol/MsgItems.pb.h"
#include "tests/playthrough/bonus/bonus_story.h"
#include "world/world.h"

namespace quintfell {

class LuckyBoxes : public BonusStory {
protected:
    void goToTheBox(Here here = Here::current()) {
        tap(picture("ui_icon_lucky_box"), here);
        see(window("window_lucky_box"), here);
        pass(1s);
    }

    int boxes() { return player().home.the(HomeItemType::debug_luckyBox).num1; }

    // Returns the goods of which the player sees less than the server has sent, and how much is missing.
    std::map<std::string, int> heldBack() {
        std::map<std::string, int> amounts;
        for (const auto& [name, num] : player().goods) {
            const MaterialsManager& materials = world().homeGlobals().materials();
            const int type = rules::packedTypeOf(name);
            // Goods without a difference are left out, so an empty map means that the counters
            // have caught up.
            if (const int amount = materials.itemRealNum(type) - materials.itemLocalNum(type))
                amounts[name] = amount;
        }
        return amounts;
    }

    // Returns what the server has given since the player had these goods.
    std::map<std::string, int> gainedSince(rules::ByName<std::int32_t> before) {
        std::map<std::string, int> amounts;
        // Goods missing from the earlier amounts start there as 0 and count in full, which is why
        // the parameter is a copy. Goods that became fewer are skipped, so a price paid doesn't
        // show here.
        for (const auto& [name, num] : player().goods)
            if (num > before[name])
                amounts[name] = num - before[name];
        return amounts;
    }

    void seeCountersAsTheServerHasThem(Here here = Here::current()) {
        const auto isAllShown = [this] { return heldBack().empty(); };
        // The counters catch up some time after the window closes, so comparing at once would be
        // too early.
        waitUntil("all is shown", isAllShown, here);
        for (const char* goods : {"fish", "coins", "stars"})
            seeHeld(goods, player().held(goods), here);
    }
};

TEST_F(LuckyBoxes, OneThatIsHeldIsOpenedAndTheNextComesByItself) {
    start();
    step("home");
    goToTheBox();
    step("closed");
    const auto before = player().goods;
    tap("Open for free");
    step("rattling", 400ms);
    step("bursting", 550ms);
    step("rising", 250ms);
    // The server's answer is already here while the box is still opening on the screen.
    const auto prize = gainedSince(before);
    ASSERT_EQ(prize.size(), 1);
    const std::string amount = "x" + std::to_string(prize.begin()->second);
    see(amount);
    step("opened");
    // The whole prize is held back as long as it is only shown in the window.
    EXPECT_EQ(heldBack(), prize);
    EXPECT_EQ(boxes(), 0);

    // The place is noted now because the button's words can't be looked up once it has gone.
    const Point button = placeOf("Take it");
    tapAt(button);
    step("leaving", 200ms);
    // Twelve taps with 200 ms between them go on for 2.4 s, while the window changes from the
    // prize to the next box.
    for (int taps = 0; taps < 12; ++taps) {
        tapAt(button); // must not buy anything
        pass(200ms);
    }
    see("A free box in");
    step("again", 2s);
    seeNo(amount);
    EXPECT_TRUE(heldBack().empty());
    EXPECT_EQ(gainedSince(before), prize);
    pass(3min);
    see("Open for free");
    back();
    seeCountersAsTheServerHasThem();
}

TEST_F(LuckyBoxes, OneOfAServerThatSellsNoneIsOpenedWhileTheNextIsOnItsWay) {
    expectComplaint("style not found: 0"); // because the box has no price
    start();
    arrange([](rules::Turn& turn) {
        // This is a copy. Clearing its numbers changes what the message says, while the item in
        // the home keeps its own.
        rules::Item boxes = turn.home.the(HomeItemType::debug_luckyBox);
        boxes.nums.clear();
        turn.startTimer(boxes, 60'000);
        MsgItems::ItemList news;
        turn.address(news, turn.player.id);
        boxes.describe(*news.add_changed());
        turn.send(news);
    });
    goToTheBox();
    EXPECT_FALSE(sees("A free box in"));
    tap("Open for free");
    see("Take it");
}

TEST_F(LuckyBoxes, OneIsBoughtAndTheNextRefused) {
    arrange([](rules::Turn& turn) {
        turn.home.the(HomeItemType::debug_luckyBox).num1 = 0;
        turn.set("coins", 8);
    });
    start();
    goToTheBox();
    tap("Buy and open");
    see("Take it");
    // The 8 coins are exactly the price, so only coins from the prize can be left: 8 - 8 + 5 would
    // be 5, and other goods leave 0.
    EXPECT_EQ(player().held("coins"), heldBack()["coins"]);
    EXPECT_FALSE(heldBack().empty());
    back(); // the player gets the prize even without taking it
    seeCountersAsTheServerHasThem();

    // One coin less than the price.
    arrange([](rules::Turn& turn) { turn.set("coins", 7); });
    const auto before = player().goods;
    goToTheBox();
    tap("Buy and open");
    see("Not enough coins");
    step("refused");
    back();
    see("Buy and open");
    EXPECT_EQ(player().goods, before);
}

TEST_F(LuckyBoxes, NoPrizeStaysHiddenWhenTheWindowClosesBeforeIt) {
    start();
    goToTheBox();
    const auto before = player().goods;
    tap("Open for free");
    // Closes the window directly after the tap, before the prize is shown.
    back();
    seeNo(window("window_lucky_box"));
    EXPECT_EQ(gainedSince(before).size(), 1);
    seeCountersAsTheServerHasThem();

    // A slow server answers long after the window was closed.
    pass(1s);
    // Gives the fish and reports an opened box with no window there to release the prize, so the
    // counters have to catch up without it.
    arrange([](rules::Turn& turn) {
        turn.give({{"fish", 77}});
        turn.home.notify(HomeNotificationType::LuckyBoxOpened, {.args = rules::pairsOf({{"fish", 77}})});
    });
    seeCountersAsTheServerHasThem();
    goToTheBox();
    see("Buy and open");
}

} // namespace quintfell
