#include "core/scripts/commands.h"
#include "core/scripts/executor.h"
#include "servermodel/config/descriptions.h"
#include "tests/support/letter_cat.h"
#include "tests/support/ui_stage.h"
#include "world/effects/flier_effect.h"
#include "world/effects/profit_effect.h"
#include "world/effects/widget_effects.h"
#include "world/field/widget_balloon.h"
#include "world/home/home_field.h"

namespace quintfell {

namespace {

class Effects : public UIStage {
protected:
    Effects() {
        loadLetterCat();
        TestResources::picture("test_icon", Bitmap::transparent(20, 20));
        TestResources::picture("test_letter", Bitmap::transparent(10, 10));
        describe("test_font", "alphabet: [{char: '+', res: test_letter}, {char: '-', res: test_letter}, "
                              "{char: '5', res: test_letter}]");
        describe("conf_base_ui_options", "fonts: [{name: digits, conf: test_font}]");
        globals.options().readResources();
    }

    // Runs the command and returns how many frames it takes.
    int run(std::shared_ptr<ICommand> command, const std::function<void()>& eachFrame = nullptr) {
        Executor executor("Test");
        executor.addCommand(std::move(command));
        int count = 0;
        for (; !executor.idle() && count < 100; ++count) {
            frames();
            if (eachFrame)
                eachFrame();
        }
        return count;
    }

    DisplayNode canvas;
};

TEST_F(Effects, NumbersFlyOneAfterTheOtherAndEachALittleFurther) {
    describe("conf_profit_effect", "{bitmapLabel: {font: digits}, layoutSpacing: 4, easing: easeNone, duration: 4, "
                                   "delay: 2, distance: {y: -40}, distanceInc: {y: -40}}");
    auto effect = std::make_shared<ProfitEffect>(Point{7, 0}, canvas);
    effect->appendIfAny("test_icon", 5);
    effect->appendIfAny("test_icon", 0);
    effect->appendVecNegative({ItemUnit(3, 5, EarnableDesc::EMPTY)});
    const DisplayNode& numbers = *canvas.children().at(0);
    EXPECT_EQ(numbers.children().at(0)->getBounds(), (Rectangle{-20, -10, 44, 20}));

    std::string film;
    while (!effect->tick()) {
        for (const DisplayNode* number : numbers.children())
            film += number->visible() ? concat(" ", number->y() + 100) : " .";
        film += ";";
    }
    EXPECT_EQ(film, " 90 .; 80 100; 70 80; 60; 40;");
}

TEST_F(Effects, ToolsAppearInACentredRow) {
    HomeField field(game.anchors(), canvas, STAGE);
    const EarnableDesc tool{.usageEffect = "move_a"};
    const EarnableDesc* const tools[] = {&tool, nullptr, &EarnableDesc::EMPTY, &tool, &tool};
    ToolsUsageEffect::start(tools, 60, 5, {100, 0}, field, game.juggler());

    std::map<double, int> firstSeen;
    for (int frame = 0; frame < 20; ++frame) {
        frames();
        for (const DisplayNode* effect : field.widgetsContainer().children())
            firstSeen.emplace(effect->x() + effect->children().at(0)->x(), frame);
    }
    EXPECT_EQ(firstSeen, (std::map<double, int>{{40, 0}, {100, 5}, {160, 10}}));
    EXPECT_TRUE(field.widgetsContainer().children().empty());
}

TEST_F(Effects, AFlierGathersSpeedArrivesAndLeavesNothing) {
    TestResources::binary("test_fade", compositeRecord(false, {"$slot$a"}, {Transform(), Transform(), Transform()}));
    describe("test_trail", "{}");
    describe("test_flight", "{anchor: keys, icon: test_icon, particles: test_trail, frames: 5, startOffset: {x: 10}, "
                            "startEffect: move_a, endEffect: move_e, fadeOut: test_fade, signal: landed}");
    std::string diary;
    const Subscription landed = game.signals().subscribe("landed", [&] { diary += " signal"; });
    const auto tryStart = [&] {
        return FlierEffect::tryStart("test_flight", {-10, 0}, std::make_shared<CmdCustom>([&] { diary += " arrived"; }),
                                     game, canvas);
    };
    EXPECT_FALSE(tryStart());
    EXPECT_TRUE(canvas.children().empty());

    DisplayNode counter;
    counter.move(100, 0);
    game.anchors().update(counter, "keys");
    ASSERT_TRUE(tryStart());
    const DisplayNode* flier =
        *std::ranges::find_if(canvas.children(), [](const DisplayNode* node) { return node->getBounds().width == 20; });
    for (int frame = 0; frame < 5; ++frame) {
        frames();
        diary += concat(" ", std::lround(flier->x()));
    }
    EXPECT_EQ(diary, " 4 16 36 64 arrived signal 100");
    EXPECT_EQ(flier->parent(), &canvas) << "it fades out first";
    frames(90);
    EXPECT_TRUE(canvas.children().empty());
}

TEST_F(Effects, AStatMovesInWholeStepsByExactlyItsDelta) {
    for (const auto& [length, expected] : {std::pair{2, " -3 -7"}, {0, " -7"}}) {
        const auto stat = std::make_shared<GameStat>();
        std::string deltas;
        run(std::make_shared<CmdAnimateStat>(stat, -7, length, getEasingOrElse("easeNone", {}), game.juggler()),
            [&] { deltas += concat(" ", stat->localDelta()); });
        EXPECT_EQ(deltas, expected);
    }
}

TEST_F(Effects, ASkeletonPlaysSoManyTimesButAtLeastOnce) {
    for (const auto& [times, length] : {std::pair{0, 5}, {1, 5}, {3, 13}}) {
        EXPECT_EQ(run(std::make_shared<CmdPlaySkeletonAnimation>("move_e", canvas, Point{}, game.juggler(), times)),
                  length);
        EXPECT_TRUE(canvas.children().empty());
    }
}

TEST_F(Effects, ABalloonIsSeenWhileItHasSomethingToShowAndIsNotHidden) {
    TestResources::text("test_format", "+N");
    const std::string style = "{alignment: {x: 2, y: 3}, numFormat: test_format, numPlaceholder: N, "
                              "numLabel: {font: digits, x: 20}, iconPosition: {x: ";
    describe("test_balloon", style + "0}}");
    WidgetBalloon balloon("test_balloon");
    balloon.attachTo(canvas);
    const DisplayNode& node = *canvas.children().at(0);
    balloon.setOffset({{10, -7}, 1.5});
    EXPECT_EQ(node.localToGlobal(), (Point{17, -7}));

    balloon.hide();
    balloon.setupWithNumber("test_icon", 55);
    EXPECT_FALSE(balloon.hasClickArea());
    balloon.show();
    EXPECT_TRUE(node.visible());
    EXPECT_EQ(node.getBounds().width, 50);
    describe("test_balloon", style + "-5}}");
    EXPECT_EQ(node.getBounds().width, 55) << "a reload keeps icon and number";

    balloon.setup("test_icon");
    EXPECT_EQ(node.getBounds().width, 20);
    balloon.clear();
    EXPECT_FALSE(node.visible());
    balloon.setup("test_icon");
    EXPECT_TRUE(node.visible());
}

} // namespace

} // namespace quintfell
