/*
 * Destroys visuals in the middle of their own calls and checks that the code still running copes
 * with it. The first test does so in the callback that reports a picture, for a range of visuals,
 * on first arrival and on a reload. The second deletes a scroll bar from setPhase(), which the bar
 * itself calls during a touch. Code that runs after such a call mustn't touch the destroyed
 * object.
 */
#include "core/events/events_queue.h"
#include "core/serialization/json.h"
#include "display/animation/animation.h"
#include "display/animation/composite_animation.h"
#include "display/content_readers.h"
#include "display/panel/tiled_bar.h"
#include "display/panel/tiled_rect.h"
#include "display/progress/progress.h"
#include "display/progress/scroll_bar.h"
#include "display/progress/sector.h"
#include "display/skeleton/skeleton_animation.h"
#include "display/text/bitmap_label.h"
#include "graphics/caps.h"
#include "graphics/touch_dispatcher.h"
#include "tests/support/animation_records.h"
#include "tests/support/letters.h"
#include "tests/support/log.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {

namespace {

// Builds a visual from its description and returns it as IVisual, the type that the makers below
// share.
template <class Visual>
std::unique_ptr<IVisual> described(ValueMap description) {
    auto visual = std::make_unique<Visual>();
    visual->serialize(Archive(std::move(description)));
    return visual;
}

constexpr const char* LATE = "late_picture";

// A skeleton of one bone and one slot that holds a picture of one pixel; the animation rest has no
// movement.
constexpr const char* SKELETON = R"({"bones": [{"name": "a"}], "slots": [{"name": "a", "bone": "a"}],
    "skins": {"default": {"a": {"picture": {"width": 1, "height": 1}}}}, "animations": {"rest": {}}})";

} // namespace

// The callback that reports a new or reloaded picture may destroy the visual that shows it.
TEST(Owners, MayDestroyAVisualWhenItTellsThem) {
    Log log;
    registerDisplayReaders();
    // The leading $ marks a place for other visuals, which is found later by the tag slot.
    TestResources::binary("parts", compositeRecord(true, {LATE, "$slot"}, std::vector<Transform>(2)));
    TestResources::binary("figure", skeletonRecord("late", readJson(SKELETON), {"picture"}));
    TestResources::description("font", ValueMap{{"alphabet", Value::List{ValueMap{{"char", "1"}, {"res", LATE}}}}});
    // This picture is there at once, but its distortion refers to LATE, so an animation of it
    // still has something to wait for.
    TestResources::picture("moved", letterBitmap({"a"}), ValueMap{{"distortion", LATE}});
    const auto font = std::make_shared<BitmapLabelFont>("font");

    const ValueMap panel{{"tl", LATE}, {"mc", LATE}, {"header", ValueMap{{"tl", LATE}}}};
    const ValueMap bar{{"left", LATE}, {"center", LATE}};
    const ValueMap sector{{"frame", LATE}};
    // Functions instead of finished visuals, because each one is built twice and after the state
    // of LATE is set.
    const std::pair<const char*, std::function<std::unique_ptr<IVisual>()>> makers[] = {
        {"animation", [] { return std::make_unique<Animation>(LATE); }},
        {"animation on a track", [] { return std::make_unique<Animation>("moved"); }},
        {"composite", [] { return std::make_unique<CompositeAnimation>("parts"); }},
        {"composite with something in its slot",
         [] {
             auto composite = std::make_unique<CompositeAnimation>("parts");
             composite->getOneSlotOrNullByTag("slot")->attach(std::make_unique<Animation>(LATE));
             return composite;
         }},
        {"skeleton", [] { return std::make_unique<SkeletonAnimation>("figure", "rest", true); }},
        {"panel", [&] { return described<TiledRect>(panel); }},
        {"bar", [&] { return described<TiledBar>(bar); }},
        {"progress",
         [] {
             return Progress::create(
                 Archive(ValueMap{{"progressbar", ValueMap{{"background", LATE}, {"begin", LATE}}}}));
         }},
        {"sector", [&] { return described<Sector>(sector); }},
        {"scroll bar",
         [] {
             return described<ScrollBar>({{"back", ValueMap{{"resource", LATE}}},
                                          {"slider", ValueMap{{"normal", ValueMap{{"resource", LATE}}}}}});
         }},
        {"digits",
         [&] {
             BitmapLabel::Look look;
             look.font = font;
             return std::make_unique<BitmapLabel>(std::make_unique<TextSourceString>("1"), std::move(look));
         }},
    };
    for (const auto& [name, make] : makers)
        for (const bool isThere : {false, true}) {
            // The first round makes the picture pending, so its arrival is the news. The second
            // finds it loaded from the round before, and setting it again is a reload.
            if (!isThere)
                TestResources::pending(LATE);
            std::unique_ptr<IVisual> visual = make();
            const Subscription told = visual->setOnResUpdateCallBack([&] { visual.reset(); });
            TestResources::picture(LATE, letterBitmap({"a"}));
            // Delivers reports that were queued, before the pointer is checked.
            EventsQueue::instance().processAll();
            EXPECT_EQ(visual, nullptr) << name << (isThere ? " after a reload" : "");
        }
}

// A list that closes when it is scrolled destroys its scroll bar in the middle of a touch.
TEST(Owners, MayDestroyAVisualWhileItIsTouched) {
    struct List : Referable, IScrollHelper {
        double phase() const override { return 0; }
        void setPhase(double) override { bar.reset(); }
        double scrollStep() const override { return 0.25; }

        std::unique_ptr<ScrollBar> bar;
    };
    Caps::init({.screenDpi = 20}); // a drag begins after one pixel
    TestResources::picture("square", letterBitmap({"a"}));
    DisplayNode stage;
    TouchDispatcher dispatcher(stage);
    const auto touch = [&](PointerPhase phase, double x) {
        const Pointer pointer{Pointer::MOUSE, phase, {x, 0.5}, {}};
        dispatcher.dispatch({&pointer, 1});
    };
    const ValueMap look{{"resource", "square"}};
    // The pieces are one pixel wide: the slider covers x 0 to 1, and the button, placed at 2,
    // covers 2 to 3.
    for (const double pressed : {0.5, 2.5}) { // on the slider and on a button
        List list;
        list.bar = std::make_unique<ScrollBar>();
        list.bar->serialize(
            Archive(ValueMap{{"buttonInc", ValueMap{{"normal", look}, {"pos", ValueMap{{"x", 2}, {"y", 0}}}}},
                             {"slider", ValueMap{{"normal", look}, {"posMax", ValueMap{{"x", 9}, {"y", 0}}}}}}));
        list.bar->safeLink(list);
        list.bar->attachTo(stage);
        touch(PointerPhase::BEGAN, pressed);
        // The slider scrolls by being dragged, and from 0.5 to 5 is well over the one pixel that
        // starts a drag. The button needs no move.
        if (pressed < 1)
            touch(PointerPhase::MOVED, 5);
        touch(PointerPhase::ENDED, pressed);
        EXPECT_EQ(list.bar, nullptr);
        // A further event must not reach the nodes that are gone.
        touch(PointerPhase::HOVER, pressed);
    }
    // Caps is global, so the screen density mustn't leak into other tests.
    Caps::init({});
}

} // namespace quintfell
