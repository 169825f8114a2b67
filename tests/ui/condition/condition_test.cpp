#include "tests/support/ui_stage.h"
#include "ui/condition/condition.h"

namespace quintfell {

namespace {

class ConditionTest : public UIStage {
protected:
    using Lines = std::vector<std::string>;

    static constexpr std::string_view RICH = "{type: condition/statsLocalValue, name: coins, op: '>=', value: 5.9}";

    std::unique_ptr<ICondition> make(std::string_view keys) {
        return Archive(readYaml(concat("{type: condition/", keys, "}")), ConditionUtils::fillSerializationContext(game))
            .createObject<ICondition>();
    }

    // Creates a condition. "story" gets the result of check() whenever the condition reports a change.
    void follow(std::string_view keys) {
        story.clear();
        condition = make(keys);
        condition->init([this] { story += condition->check() ? "+" : "-"; });
    }

    void setCoins(int coins) { game.stats.updateStatsRealValue("coins", coins); }

    std::string story;
    std::unique_ptr<ICondition> condition;
};

} // namespace

TEST_F(ConditionTest, ComparisonsAndCombinations) {
    for (const auto& [op, expected] :
         {std::pair{"<", "+--"}, {"<=", "++-"}, {">", "--+"}, {">=", "-++"}, {"==", "-+-"}}) {
        follow(concat("statsLocalValue, name: coins, value: 5, op: '", op, "'"));
        for (const int coins : {4, 5, 6})
            setCoins(coins);
        EXPECT_EQ(story, expected) << op;
    }
    for (const auto& [type, expected] : {std::pair{"and", "---+"}, {"or", "+-++"}, {"noneof", "-+--"}}) {
        setCoins(0);
        follow(concat(type, ", elements: [", RICH, ", {type: condition/screen, screen: home}]"));
        setCoins(1);
        game.transition.lock();
        setCoins(5);
        game.transition.unlock();
        EXPECT_EQ(story, expected) << type;
    }
}

TEST_F(ConditionTest, MistakesOfContentAreLogged) {
    EXPECT_TRUE(make("and, elements: [{type: condition/screen, screen: home}, {}, {type: condition/screen}]")->check());
    EXPECT_FALSE(make("or")->check());
    EXPECT_FALSE(make("signal, filter: {}")->check());
    EXPECT_TRUE(ConditionUtils::parse(Archive(readYaml("all: [{type: condition/or}]")), "all").empty());
    EXPECT_EQ(complaints(),
              (Lines{"E [ConditionAnd][failed to parse element][]", "E [ConditionOr][no elements found]",
                     "E [ConditionSignal][no signal specified]", "W [ConditionSignal] failed to create filter",
                     "E [CommonConditionCreator][create] Wrong context"}));
}

TEST_F(ConditionTest, AnchorsScreensAndWindowsAreFollowed) {
    DisplayNode bowl;
    follow("anchor, name: bowl, active: false");
    game.nodeAnchors.update(bowl, "bowl");
    game.nodeAnchors.remove(bowl);
    EXPECT_EQ(story, "-+");

    follow("screen, screen: raid");
    game.screen = "raid";
    game.screenSignal.dispatch();
    EXPECT_EQ(story, "+");

    follow("anyWindowOpened");
    open("{}");
    windows->closeTopWindow();
    EXPECT_EQ(story, "+-");
}

TEST_F(ConditionTest, ATimerCountsFramesWithoutABreak) {
    follow(concat("timer, durationFrames: 3, condition: ", RICH));
    setCoins(5);
    frames(2);
    setCoins(0);
    setCoins(5);
    frames(2);
    setCoins(6);
    EXPECT_EQ(story, "");
    frames();
    EXPECT_EQ(story, "+");
    frames(2);
    setCoins(0);
    EXPECT_EQ(story, "+-");

    follow("timer");
    EXPECT_EQ(story, "+");
}

TEST_F(ConditionTest, ASignalLatchesOnlyWhileItsFilterHolds) {
    follow(concat("signal, signal: fed, filter: ", RICH));
    game.namedSignals.dispatch("fed");
    setCoins(5);
    EXPECT_FALSE(condition->check());
    game.namedSignals.dispatch("fed");
    game.namedSignals.dispatch("fed");
    setCoins(0);
    EXPECT_EQ(story, "+");
    EXPECT_TRUE(condition->check());
}

TEST_F(ConditionTest, AWindowIsPreventedWhileTheConditionLives) {
    follow("windowOpening, name: shop, prevent: true");
    EXPECT_TRUE(open("window: {name: map}"));
    EXPECT_EQ(story, "");
    EXPECT_FALSE(open("window: {name: shop}"));
    EXPECT_FALSE(open("window: {name: shop}"));
    EXPECT_EQ(story, "+");
    follow("windowOpening, name: shop");
    EXPECT_TRUE(open("window: {name: shop}"));
    EXPECT_EQ(story, "+");
}

TEST_F(ConditionTest, TheOwnerMayEndAConditionFromItsCallback) {
    for (const char* keys : {"and, elements: [{type: condition/timer}, {type: condition/timer}]",
                             "timer, condition: {type: condition/timer}", "timer, durationFrames: 1",
                             "signal, signal: fed", "windowOpening, name: shop, prevent: true"}) {
        int calls = 0;
        condition = make(keys);
        condition->init([&] { condition.reset(), ++calls; });
        frames();
        game.namedSignals.dispatch("fed");
        open("window: {name: shop}");
        EXPECT_EQ(calls, 1) << keys;
    }
}

} // namespace quintfell
