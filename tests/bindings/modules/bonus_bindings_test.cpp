/*
 * Checks the daily bonus, bonus boxes, gifts and the lucky box through the links and actions that
 * windows use. Shared configuration supplies the lists of goods, server items supply the current
 * state, and commands are compared as text. Goods of types 1 and 2 have styles while type 9 has
 * none, which is how the tests reach the handling of unknown goods. Time moves only when a test
 * advances the clock or runs frames.
 */
#include "game/game_process_list.h"
#include "game/home/home_globals.h"
#include "game/modules/bonus_boxes_manager.h"
#include "game/modules/daily_bonus_manager.h"
#include "game/modules/gifts_manager.h"
#include "game/modules/lucky_box_manager.h"
#include "protocol/MsgClient.pb.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/modules/bonus_box.h"
#include "servermodel/modules/daily_bonus.h"
#include "servermodel/modules/gifts.h"
#include "servermodel/modules/lucky_box.h"
#include "tests/bindings/world_stage.h"
#include "tests/support/fake_random.h"

namespace quintfell {

class BonusBindings : public WorldStage {
protected:
    static auto sharedConfig(std::string_view yaml) { return testMessage<MsgConfig::SharedConfig>(yaml); }

    // Returns the numbers of the goods in the list, the shown ones first.
    std::string promoList() {
        std::string numbers;
        // A null result marks the end of the list. Only the last character of a name is taken, so
        // name1, name1, name2 read as 112, and types need to stay below 10.
        for (int index = 0; const EarnableDesc* goods = world.luckyBox().promoList().find(index); ++index)
            numbers += goods->name.back();
        return numbers;
    }

    std::string promoListAfter(int milliseconds) {
        // Moving the clock alone changes nothing in the list; the manager looks at the time in its
        // tick.
        clock.nextFrame(milliseconds);
        world.luckyBox().tick();
        return promoList();
    }

    std::shared_ptr<BonusBox> bonusBox(std::string_view descriptor) {
        return items.make<BonusBox>("{id: 4, num1: 1, num2: 250}", descriptor, home.stylesLib());
    }

    // The expected command for collecting item 4, so the items compared with it must be made with
    // that id.
    const Lines collected{"who: 7 item: 4 choice: 2"};
};

TEST_F(BonusBindings, DaysKeepTheirPlacesAndOneIsCollectedOnce) {
    // Type 9 has no style and causes one complaint, but its day still takes up a place. That is
    // why type 2 is found at dayIdx 2 and not at 1.
    world.dailyBonus().applySharedConfig(
        *sharedConfig("daily_bonus: [{packed_type: 1, num: 5}, {packed_type: 9}, {packed_type: 2}, {packed_type: 1}]"),
        home.stylesLib());
    EXPECT_EQ(complaints().size(), 1);
    const char* collect = "{type: action/dailybonus, action: collect}";
    EXPECT_EQ(run(collect), Lines{});
    // Until the server sends the player's progress, each day counts as a future one. That status
    // has position 2, and as no variants are given the lookup is out of range and warns.
    expectAnswers(
        "link/dailybonus",
        {{"parameter: isFutureDay", "show"}, {"parameter: isDayCurrent", "hide"}, {"parameter: selectByStatus", ""}});
    EXPECT_EQ(complaints(), Lines{"W [UILinkDailyBonus] index is out of range: 2"});

    // Here num1 is the current day counted from 0: day 0 is passed, day 2 is today and day 3 lies
    // ahead. The number shown is one higher, so dayIdx 2 gives 3, and the last day gets a plus
    // sign, '4+'.
    const auto bonus = items.make<DailyBonus>("{id: 4, num1: 2, bit: true}");
    world.dailyBonus().updateAgent(*bonus);
    expectAnswers("link/dailybonus, variants: [{string: passed}, {string: today}, {string: later}]",
                  {{"dayIdx: 1", "hide"},
                   {"dayIdx: 1, parameter: dayNumber", ""},
                   {"dayIdx: 4", "hide"},
                   {"parameter: rewardNum", "5"},
                   {"parameter: rewardIcon80", "'large1'"},
                   {"parameter: isDayPassed", "show"},
                   {"dayIdx: 2, parameter: isDayPassed", "hide"},
                   {"dayIdx: 2, parameter: isDayCurrent", "show"},
                   {"dayIdx: 2, parameter: rewardName", "'name2'"},
                   {"dayIdx: 2, parameter: dayNumber", "3"},
                   {"dayIdx: 3, parameter: dayNumber", "'4+'"},
                   {"dayIdx: 3, parameter: isLastDay", "show"},
                   {"parameter: selectByStatus", "'passed'"},
                   {"dayIdx: 2, parameter: selectByStatus", "'today'"},
                   {"dayIdx: 3, parameter: selectByStatus", "'later'"}});
    // Two taps in a row must send a single command, since the first one already uses up the day.
    EXPECT_EQ(run(concat(collect, ", ", collect)), collected);
}

TEST_F(BonusBindings, ABonusBoxIsClaimedWhenItsWindowHasClosed) {
    describe("present", "{}");
    world.bonusBoxes().addBox(*bonusBox("{ui: present}"));
    frames(2);
    // Running no action just hands over what was sent meanwhile. Nothing may be claimed while the
    // window is still open.
    EXPECT_EQ(run(""), Lines{});
    windows->closeTopWindow();
    frames(2);
    EXPECT_EQ(run(""), collected);

    // A box whose descriptor names no window has nothing to wait for, so it is claimed at once
    // without any frames.
    world.bonusBoxes().addBox(*bonusBox("{}"));
    EXPECT_EQ(run(""), collected);
}

TEST_F(BonusBindings, AGiftShowsItsSenderAndWhatIsInIt) {
    users.applyUserInfo(*testMessage<MsgClient::UserInfo>("{userId: 9, name: Nina}"));
    // The three numbers are the type, the amount and the sender: 6 of type 2 from user 9.
    const auto gift = items.make<GiftBox>("{id: 4, num1: 2, num2: 6, num3: 9}", "{}", home.stylesLib());
    // A gift of an unknown type keeps its place in the list but reads as empty, with no amount.
    const auto unknown = items.make<GiftBox>("{id: 5, num1: 9, num2: 6}", "{}", home.stylesLib());
    world.gifts().addBox(*gift);
    world.gifts().addBox(*unknown);
    expectAnswers("link/giftbox", {{"", "show"},
                                   {"visualIndex: 2", "hide"},
                                   {"parameter: isEmpty", "hide"},
                                   {"parameter: icon40", "'small2'"},
                                   {"parameter: icon56", "'icon2'"},
                                   {"parameter: icon80", "'large2'"},
                                   {"parameter: name", "'name2'"},
                                   {"parameter: num", "6"},
                                   {"visualIndex: 1, parameter: isEmpty", "show"},
                                   {"visualIndex: 1, parameter: num", ""}});
    expectAnswers("link/user, parameter: fullname", {{"userLinks: [{type: link/giftbox, parameter: user}]", "'Nina'"}});
}

TEST_F(BonusBindings, PriceAndTimerFollowTheLuckyBoxThatCounts) {
    expectAnswers("link/luckybox", {{"parameter: hasPrice", "hide"}, {"parameter: priceNum", ""}});
    // Box 4 has a price and no timer, box 5 has both. As long as box 4 is the one that counts, its
    // price is shown and no process is listed.
    const auto first = items.make<LuckyBox>("{id: 4, num1: 1, priceType: 1, priceNum: 8}");
    const auto second = items.make<LuckyBox>("{id: 5, priceType: 2, priceNum: 9, timeTo: 900, duration: 90}");
    world.luckyBox().updateAgent(*first);
    world.luckyBox().updateAgent(*second);
    log.take();
    expectAnswers("link/luckybox", {{"parameter: hasAny", "show"},
                                    {"parameter: hasPrice", "show"},
                                    {"parameter: priceIcon56", "'icon1'"},
                                    {"parameter: priceButton56", "button:icon1"},
                                    {"parameter: priceNum", "8"},
                                    {"parameter: isOpened", "hide"}});
    EXPECT_FALSE(world.gameProcesses().find("process/lucky_box"));
    // Two actions in a row give one command, and it names box 4, not the box that was added last.
    EXPECT_EQ(run("{type: action/luckybox, action: open}, {type: action/luckybox, action: buyAndOpen}"),
              Lines{"who: 7 item: 4 choice: 1"});

    // With box 4 gone, box 5 takes over and its timer appears as a process, which goes away again
    // together with the box.
    world.luckyBox().removeAgent(*first);
    EXPECT_TRUE(world.gameProcesses().find("process/lucky_box"));
    world.luckyBox().removeAgent(*second);
    EXPECT_FALSE(world.gameProcesses().find("process/lucky_box"));
    // The price icon still answers from the last box after none is left.
    expectAnswers("link/luckybox", {{"parameter: hasAny", "hide"}, {"parameter: priceIcon56", "'icon2'"}});
}

TEST_F(BonusBindings, PromisedPrizesTakeTurnsWhileTheWindowIsOpen) {
    // Random draws are fixed at 0, which makes the period its minimum of 100 ms and the order of
    // the goods predictable.
    const FakeRandom random(0);
    describe("conf_lucky_box", "{promoPeriodMin: 100, promoPeriodMax: 200, promoElementsNum: 2}");
    world.luckyBox().applySharedConfig(*sharedConfig("lucky_box_reward_type: [1, 9, 1, 2]"));
    EXPECT_EQ(complaints(), Lines{"W [LuckyBoxManager] style not found: 9"});
    // Type 9 was dropped, leaving three goods: two shown, 1 and 1, and a 2 that waits. No time
    // counts before the view is set up, so even 500 ms change nothing.
    EXPECT_EQ(promoListAfter(500), "112");
    expectAnswers("link/luckyboxpromo", {{"index: 2, parameter: icon80", "'large2'"}, {"index: 3", "hide"}});
    run("{type: action/luckybox, action: setUpView}");
    EXPECT_EQ(promoListAfter(99), "112");
    // At 100 ms the first slot swaps its 1 for the waiting 2, and the 1 goes to the back: 112
    // becomes 211. Slots take turns, so the first one changes again two periods later.
    EXPECT_EQ(promoListAfter(1), "211");
    EXPECT_EQ(promoListAfter(100), "211"); // the other slot was changed, from 1 to 1
    EXPECT_EQ(promoListAfter(100), "112");
    run("{type: action/luckybox, action: tearDownView}");
    EXPECT_EQ(promoListAfter(500) + promoListAfter(500), "112112");

    // With one kind of goods for two slots there is nothing to swap in, and the list must stay as
    // it is.
    world.luckyBox().applySharedConfig(*sharedConfig("lucky_box_reward_type: [2]"));
    run("{type: action/luckybox, action: setUpView}");
    EXPECT_EQ(promoListAfter(500), "2");
}

TEST_F(BonusBindings, OnlyTheLastPrizeIsHeldBackAndOnlyForAWindowThatIsThere) {
    const auto shownAfterWinning = [&](int type) {
        home.materials().updateRealNum(type, 20);
        // The result of tryCreate is dereferenced at once, so type must be one it can create. The
        // stock is 20 with the 5 won already included, so 15 means that the prize is held back and
        // 20 that it is shown.
        world.luckyBox().showResult({*ItemUnit::tryCreate(type, 5, home.stylesLib())});
        return home.materials().itemLocalNum(type);
    };
    EXPECT_EQ(shownAfterWinning(1), 15);
    EXPECT_EQ(shownAfterWinning(2), 15);
    // Winning type 2 has released the earlier prize, so type 1 is back at its full 20.
    EXPECT_EQ(home.materials().itemLocalNum(1), 20);
    expectAnswers("link/luckybox", {{"parameter: isOpened", "show"}});
    expectAnswers("link/luckyboxprize", {{"parameter: icon40", "'small2'"}, {"parameter: num", "5"}});
    // Claiming sends nothing to the server; it lets go of the held prize.
    EXPECT_EQ(run("{type: action/luckybox, action: claim}"), Lines{});
    EXPECT_EQ(home.materials().itemLocalNum(2), 20);

    run("{type: action/luckybox, action: tearDownView}");
    // After the view is torn down no claim would follow, so the prize counts at once. Opening a
    // box, as below, brings the holding back.
    EXPECT_EQ(shownAfterWinning(1), 20);
    const auto box = items.make<LuckyBox>("{id: 4, num1: 1}");
    world.luckyBox().updateAgent(*box);
    run("{type: action/luckybox, action: open}");
    EXPECT_EQ(shownAfterWinning(1), 15);
}

} // namespace quintfell
