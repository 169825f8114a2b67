/*
 * Turns console arguments into display objects, puts them on one shared canvas and keeps them
 * moving. A typical command checks its arguments, builds an element, passes the node to show() and
 * stores the owner in a member, which keeps the node alive. tick() then advances the animations,
 * the composite with UI, the test sectors and the juggler. A later command replaces what a single
 * pointer holds, while m_animations and m_stills grow until the bench is destroyed.
 */
#include "app/tools/test_bench.h"

#include "app/tools/test_sectors.h"
#include "app/tools/walker.h"
#include "core/math/numbers.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"
#include "core/text/joined.h"
#include "display/animation/animation.h"
#include "display/frames/debug_strip.h"
#include "display/images/external_image.h"
#include "display/panel/tiled_rect.h"
#include "display/root/root.h"
#include "display/skeleton/skeleton_animation.h"
#include "resources/res_pack_manager.h"
#include "ui/embedding/composite_animation_with_ui.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"

#include <algorithm>

namespace quintfell {

// Returns a place in a grid with ten places in each row.
static Point gridPlace(int index) {
    const int row = index / 10;
    // Index 0 lands at (100, 200), index 9 at (1000, 200), and index 10 starts the next row at
    // (100, 400).
    return {100.0 + 100 * (index % 10), 200.0 * (row + 1)};
}

static void tellMade(std::string_view name) {
    Logger::info(concat("Info: [ ", name, " ]"));
}

// The pattern follows the name without a separator, so it has to begin with a space, as in
// skeletonSlot().
static void tellTooFew(CommandArguments args, std::string_view pattern = {}) {
    Logger::custom1(concat("Not enough arguments for usage: ", args.name(), pattern));
}

TestBench::TestBench(Root& root) : m_root(root) {
    m_canvas.attachTo(root);
}

// Defined here because the unique_ptr members need complete types to delete their objects, and the
// header only forward declares those classes.
TestBench::~TestBench() = default;

void TestBench::close() {
    if (m_compositeui)
        m_compositeui->close();
}

// m_progress, m_strip, m_stills and m_sectors get no tick here. The progress bar changes by
// command, and the strip by the mouse wheel.
void TestBench::tick() {
    if (m_animation)
        m_animation->tick();
    if (m_compositeui)
        m_compositeui->tick();
    for (const auto& element : m_animations)
        element->tick();
    if (m_testSector)
        m_testSector->tick();
    if (m_testProgressSector)
        m_testProgressSector->tick();
    m_juggler.tick();
}

void TestBench::onWheel(double lines) {
    // Only the direction counts: a turn of 3 lines moves the strip by 1, just like a turn of half
    // a line. Zero must be left out, because the choice below would take it for -1.
    if (m_strip && lines != 0)
        m_strip->promote(lines > 0 ? 1 : -1);
}

// Shows the node on the canvas. Also moves the canvas to the front, because a screen that began later covers it.
void TestBench::show(DisplayNode& node, Point place) {
    node.move(place.x, place.y);
    node.attachTo(m_canvas);
    m_canvas.attachTo(m_root);
}

void TestBench::showAnimated(std::unique_ptr<IAnimatedElement> element, Point place) {
    // The node has to be shown before the move, which leaves element empty.
    show(element->node(), place);
    m_animations.push_back(std::move(element));
}

void TestBench::ani(CommandArguments args) {
    if (args.empty())
        return Logger::info(R"(use: ani {id | "crop": {"x": [0,1], "y": [0,1], "width": [0,1], "height": [0,1]}"})");
    // Once there is an animation, the command changes it instead of making another. The arguments
    // are joined again, because JSON with spaces may span several of them.
    if (m_animation)
        return changeAnimation(joined(args.all(), " "));
    m_animation = std::make_unique<Animation>(args.text(0));
    show(m_animation->node(), {600, 0});
}

// Switches the animation to another resource if the text is an id, or crops it if the text is JSON.
void TestBench::changeAnimation(std::string text) {
    // Drops the backslashes, so that quotes escaped on the command line read as plain JSON quotes.
    std::erase(text, '\\');
    Logger::custom1(text);
    // The colon tells JSON from an id, since an object with a "crop" key can't be written without
    // one. An id must therefore not contain a colon.
    if (text.find(':') == std::string::npos)
        return m_animation->switchResource(text);
    // A DataError raised while the text is read is logged here and not passed on to the console.
    try {
        if (const Archive change(readJson(text)); change.hasKey("crop"))
            m_animation->crop(change.getRectangle("crop"));
    } catch (const DataError& fault) {
        Logger::info(fault.what());
    }
}

void TestBench::progress(CommandArguments args) {
    if (args.empty())
        return;
    // A number sets the existing bar, while other text is the id of a resource from which a new
    // bar is made. A number does nothing while there is no bar.
    const std::optional<double> value = args.strictNumber(0);
    if (!value) {
        const Value& described = ResPackManager::getHandler(args.text(0)).desc();
        // If the description has no "progressbar" map, all of it is wrapped under that key, so
        // Progress::create() finds the same shape in both cases.
        const bool namesItsKind = described["progressbar"].isMap();
        m_progress = Progress::create(Archive(namesItsKind ? described : Value(ValueMap{{"progressbar", described}})));
        m_progress->setProgress(0, 1);
        show(m_progress->node(), {600, 200});
    } else if (m_progress) {
        m_progress->setProgress(0, *value);
    }
}

void TestBench::rect(CommandArguments args) {
    // A first argument that reads as 0 is taken for a style name, and the numbers then begin one
    // place later. So "rect 0 50" is short of one number and shows the usage.
    const bool namesStyle = !args.empty() && args.number(0) == 0;
    const std::size_t first = namesStyle ? 1 : 0;
    if (args.size() < first + 2)
        return Logger::info("use: rect [style] <width> <height> <HoleX> <HoleY> <HoleW> <HoleH>");
    const Point size = args.point(first);
    std::optional<Rectangle> hole;
    // The hole needs all four of its numbers. "rect 200 100 10 10" has only two of them, so they
    // are ignored and the panel stays whole.
    if (args.size() >= first + 6)
        hole = {args.number(first + 2), args.number(first + 3), args.number(first + 4), args.number(first + 5)};

    auto panel = TiledRect::create(Archive(ValueMap{{"style", namesStyle ? args.text(0) : "ui_window"}}));
    panel->setSize(size.x, size.y, hole);
    show(panel->node(), TEST_PLACE);
    m_stills.push_back(std::move(panel));
    // The outlines use the panel's coordinates, because both nodes are shown at TEST_PLACE. They
    // are shown after the panel, so that they lie on top of it.
    m_outlines.addOutline({0, 0, size.x, size.y}, WHITE, 0.4);
    if (hole)
        m_outlines.addOutline(*hole, 0xFFDF00, 0.7);
    show(m_outlines, TEST_PLACE);
}

void TestBench::skeleton(CommandArguments args) {
    if (args.size() != 3 && args.size() != 4)
        return tellTooFew(args);
    const double scale = args.number(3, 1);
    // A count that isn't a number is taken as 0, so nothing is made.
    for (int index = 0; index < toInt32(args.strictNumber(0).value_or(0)); ++index) {
        auto skeleton = std::make_unique<SkeletonAnimation>(args.text(1), args.text(2), true);
        // The two scales cancel each other out: with a scale of 4, the transform shrinks by 0.25
        // what the skeleton scale enlarges.
        skeleton->setTransform(Transform(Matrix{.a = 1 / scale, .d = 1 / scale}, 1));
        skeleton->setSkeletonScale(scale);
        tellMade(skeleton->debug_resId());
        showAnimated(std::move(skeleton), gridPlace(index));
    }
}

void TestBench::skeletonSlot(CommandArguments args) {
    if (args.size() < 2)
        return tellTooFew(args, " skeletonResId animation [AnimationResForSlot]");
    auto picture = std::make_unique<Animation>(args.text(2, "ui_spine_ui_arrow_up"));
    picture->attachTo(m_slotContent);
    auto skeleton = std::make_unique<SkeletonAnimation>(args.text(0), args.text(1), true);
    skeleton->setToSlot("$slot", m_slotContent);
    showAnimated(std::move(skeleton), {300, 300});
    // The picture is never shown on the canvas itself, since it hangs in the slot's node. It is
    // stored here so that it stays alive and gets its ticks.
    m_animations.push_back(std::move(picture));
}

void TestBench::composites(CommandArguments args) {
    if (args.size() != 2)
        return tellTooFew(args);
    for (int index = 0; index < toInt32(args.strictNumber(0).value_or(0)); ++index) {
        auto composite = std::make_unique<CompositeAnimation>(args.text(1));
        tellMade(composite->debugName());
        showAnimated(std::move(composite), gridPlace(index));
    }
}

void TestBench::composite(CommandArguments args) {
    if (args.size() != 1)
        return args.usage("resId");
    // A stage 640 high gives 580. From a height of 760 on, the origin stays at 700.
    const Point origin{800, std::min(700.0, m_root.stageSize().height - 60)}; // most stages are lower than 700
    auto composite = std::make_unique<CompositeAnimation>(args.text(0));
    tellMade(composite->debugName());
    showAnimated(std::move(composite), origin);
    // A square of 3 by 3 that begins at -1 has the origin in its middle, so it marks the point
    // from which the composite is placed.
    m_outlines.addOutline({-1, -1, 3, 3}, WHITE);
    show(m_outlines, origin);
}

void TestBench::compositeUi(CommandArguments args) {
    if (args.size() > 1)
        return;
    m_compositeui = std::make_unique<CompositeAnimationWithUI>(args.text(0));
    show(m_compositeui->node(), {700, 500});
}

void TestBench::strip(CommandArguments args) {
    // Stays in a member so that onWheel() can reach it.
    m_strip = std::make_unique<DebugStrip>(args.text(0));
    show(*m_strip, {100, 200});
}

void TestBench::externalImage(CommandArguments args) {
    if (args.size() != 3)
        return args.usage("url width height");
    if (args.count(1) == 0 || args.count(2) == 0)
        return Logger::custom1(concat(args.name(), ": size should not be 0"));
    m_stills.push_back(std::make_unique<ExternalImage>(args.text(0), args.count(1), args.count(2)));
    show(m_stills.back()->node(), {});
}

// Opens windows and closes them at once. The window manager ticks them, and removes them when they are closed.
void TestBench::windowTest(CommandArguments args) {
    if (args.size() < 2)
        return args.usage("windowResId openCount");
    UIDispatcher* windows = UIDispatcher::instance();
    if (!windows)
        return Logger::custom1("Available only after login");
    // A count of 0 or less opens nothing. If createWindow() returns no window, that round is
    // skipped but still counted.
    for (int left = args.count(1); left > 0; --left)
        if (const Ref<UIWindow> window = windows->createWindow(args.text(0), {.node = m_canvas}))
            window->requestClose();
}

void TestBench::walk(CommandArguments args) {
    if (args.size() != 6 && args.size() != 7)
        return args.usage("anim fromX fromY toX toY speed [species]");
    // The juggler holds the walker and tick() drives it, so it needs no member. Each point takes
    // two arguments, which puts the speed at index 5 and the optional species at index 6.
    m_juggler.start(std::make_shared<Walker>(m_canvas, args.text(0), args.point(1), args.point(3), args.number(5, 1),
                                             args.text(6)));
}

} // namespace quintfell
