#include "core/timers/clock.h"
#include "graphics/caps.h"
#include "graphics/display_node_touch.h"
#include "graphics/keyboard_node.h"
#include "graphics/quad_batch.h"
#include "graphics/touch_adapters.h"
#include "graphics/touch_dispatcher.h"

#include <gmock/gmock.h>

#include <sstream>

namespace quintfell {

// Has a button from 0 to 10 on both axes. "story" lists its callbacks.
class TouchTest : public testing::Test {
protected:
    using enum PointerPhase;

    ButtonTouchCallbacks callbacks() {
        return {[this] { tell("tap"); }, [this] { tell("hover"); }, [this] { tell("push"); }, [this] { tell("off"); }};
    }

    void tell(const std::string& what) { story += (story.empty() ? "" : " ") + what; }

    void makeButton(std::unique_ptr<ITouchAdapter> adapter) {
        button = std::make_unique<DisplayNodeTouch>(std::move(adapter));
        button->addHitArea({0, 0, 10, 10});
        button->attachTo(stage);
        story.clear();
    }

    void touch(std::vector<Pointer> pointers) { dispatcher.dispatch(pointers); }

    // Touches the stage and returns the story. The script lists phases with a place on both axes, as in
    // "began 5 moved 20 ended 5".
    std::string play(const std::string& script, int pointer = Pointer::MOUSE) {
        static constexpr std::array PHASES = {"hover", "began", "moved", "ended", "gone"};
        std::istringstream words(script);
        std::string phase;
        for (double place = 0; words >> phase >> place;)
            touch({{pointer,
                    static_cast<PointerPhase>(std::ranges::find(PHASES, phase) - PHASES.begin()),
                    {place, place}}});
        return std::exchange(story, {});
    }

    std::string story;
    DisplayNode stage;
    std::unique_ptr<DisplayNodeTouch> button;
    TouchDispatcher dispatcher{stage};
};

TEST_F(TouchTest, AButtonFollowsThePointer) {
    const std::pair<const char*, const char*> cases[] = {
        {"began 5 ended 5", "push hover tap"},
        {"began 5 moved 20 ended 20", "push off"},
        {"began 5 moved 20 moved 5 ended 5", "push off push hover tap"},
        {"hover 5 hover 6 hover 20", "hover off"},
        {"hover 5 gone 5", "hover off"},
        {"began 5 gone 5", "push off"},
        {"began 20 moved 5 ended 5", ""},
    };
    for (const auto& [script, told] : cases) {
        makeButton(std::make_unique<FullTouchAdapter>(callbacks()));
        EXPECT_EQ(play(script), told) << script;
    }
    makeButton(std::make_unique<FullTouchAdapter>(callbacks()));
    EXPECT_EQ(play("began 5 ended 5", 1), "push hover tap off") << "a lifted finger hovers over nothing";
}

TEST_F(TouchTest, ALongPressTakesThePlaceOfHoveringOnATouchScreen) {
    std::int64_t now = 0;
    Clock::replace([&] { return now; });
    const auto wait = [&](int milliseconds) {
        now += milliseconds;
        RealTimer::globalTimer().nextFrame();
        button->tick();
    };
    Caps::init({.emulateHover = true});
    makeButton(FullTouchAdapter::create(callbacks()));
    Caps::init({});

    EXPECT_EQ(play("hover 5 began 5", 1), "hover push");
    wait(799);
    EXPECT_EQ(play("ended 5", 1), "off tap");
    play("began 5", 1);
    wait(800);
    EXPECT_EQ(play("ended 5", 1), "hover off tap");
    Clock::replace({});
}

TEST_F(TouchTest, AHandleIsDraggedOnceThePointerHasLeftTheThresholdBehind) {
    Caps::init({.screenDpi = 160}); // a drag begins after 8 pixels
    makeButton(std::make_unique<DragTouchAdapter>([this](double dx, double dy) {
        tell(std::to_string(static_cast<int>(dx)) + "," + std::to_string(static_cast<int>(dy)));
    }));
    EXPECT_EQ(play("began 1 moved 9 ended 9"), "");
    EXPECT_EQ(play("began 1 moved 10 moved 2 ended 2"), "9,9 1,1 1,1");
    Caps::init({});
}

TEST_F(TouchTest, APressStaysWithTheButtonWhateverBecomesOfItsPicture) {
    makeButton(nullptr);
    auto picture = std::make_unique<DisplayNode>();
    auto buttonCallbacks = callbacks();
    buttonCallbacks.onPushOn = [&] {
        auto pushed = std::make_unique<QuadBatch>();
        pushed->addRectangle({0, 0, 10, 10}, WHITE);
        pushed->attachTo(*button);
        picture = std::move(pushed);
    };
    makeButton(std::make_unique<FullTouchAdapter>(std::move(buttonCallbacks)));
    EXPECT_EQ(play("began 5 ended 5"), "hover tap");
    EXPECT_EQ(play("began 5 ended 5"), "hover tap");
}

TEST_F(TouchTest, AButtonMayEndInItsOwnCallback) {
    auto buttonCallbacks = callbacks();
    buttonCallbacks.onHoverOn = [this] {
        button.reset();
        tell("ended");
    };
    makeButton(std::make_unique<FullTouchAdapter>(std::move(buttonCallbacks)));
    EXPECT_EQ(play("began 5 ended 5 hover 5"), "push ended");
}

TEST_F(TouchTest, OneFingerAtATimeIsFollowedAndTwoThatMoveBreakThePressOff) {
    makeButton(std::make_unique<FullTouchAdapter>(callbacks()));
    play("began 5", 1);
    EXPECT_EQ(play("began 5 ended 5", 2), "");
    play("began 6", 2);
    touch({{1, MOVED, {20, 20}}, {2, MOVED, {7, 7}}});
    EXPECT_EQ(story, "off");
    story.clear();
    EXPECT_EQ(play("ended 5", 1) + play("ended 5", 2), "");
}

TEST_F(TouchTest, TouchesReachEverythingAroundWhatIsOnTopButNothingBelow) {
    makeButton(std::make_unique<FullTouchAdapter>(callbacks()));
    DisplayNodeTouch inner(std::make_unique<TapTouchAdapter>([this] { tell("inner"); }));
    inner.addHitArea({0, 0, 4, 4});
    inner.attachTo(*button);
    DisplayNode above;
    above.attachTo(stage);
    QuadBatch cover;
    cover.addRectangle({0, 0, 2, 2}, WHITE, 0);
    cover.attachTo(above);

    EXPECT_EQ(play("began 3 ended 3"), "push inner hover tap");
    EXPECT_EQ(play("began 1 ended 1"), "off");
    above.toggleTouchable(false);
    EXPECT_EQ(play("began 1 ended 1"), "push inner hover tap");
}

TEST_F(TouchTest, ClearingTakesHitAreasAndChildren) {
    makeButton(std::make_unique<FullTouchAdapter>(callbacks()));
    DisplayNode child;
    child.attachTo(*button);
    static_cast<DisplayNode&>(*button).clear();
    EXPECT_EQ(play("began 5 ended 5"), "");
    EXPECT_EQ(child.parent(), nullptr);
}

TEST_F(TouchTest, NothingIsTouchedWhereNothingCanBeSeenOfItsPlace) {
    makeButton(std::make_unique<FullTouchAdapter>(callbacks()));
    button->setTransform(Transform::scaling(0, 1));
    EXPECT_EQ(play("began 5 ended 5"), "");
    button->setTransform({});
    button->setClipRect(Rectangle{0, 0, 4, 4});
    EXPECT_EQ(play("began 5 ended 5"), "");
    EXPECT_EQ(play("began 3 ended 3"), "push hover tap");
    button->setVisible(false);
    EXPECT_EQ(play("hover 20 began 3 ended 3"), "off");
}

class Field : public KeyboardNode {
public:
    explicit Field(std::function<void()> onLeft) : m_onLeft(std::move(onLeft)) {}

    void onText(std::string_view) override {}

    void onKeystroke(const Keystroke&) override {}

protected:
    void onFocusOut() override { m_onLeft(); }

private:
    std::function<void()> m_onLeft;
};

TEST_F(TouchTest, APressElsewhereTakesTheKeyboardAwayBeforeItIsHandled) {
    makeButton(std::make_unique<FullTouchAdapter>(callbacks()));
    Field field([this] { tell("typed"); });
    QuadBatch paper;
    paper.addRectangle({20, 20, 10, 10}, WHITE);
    paper.attachTo(field);
    field.attachTo(stage);
    field.takeFocus();
    EXPECT_EQ(play("began 25 ended 25"), "");
    EXPECT_EQ(play("began 5 ended 5"), "typed push hover tap");
    EXPECT_EQ(KeyboardNode::focused(), nullptr);
}

TEST_F(TouchTest, WhoeverLosesTheKeyboardMayPassItOn) {
    Field next([] {});
    Field first([&] { next.takeFocus(); });
    Field late([] {});
    first.takeFocus();
    late.takeFocus();
    EXPECT_EQ(KeyboardNode::focused(), &next);
}

} // namespace quintfell
