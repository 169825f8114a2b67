// Measures a window of 40 rows, each with a picture, a name and a number fed by links, and a button with a label. A
// frame ends when the scene graph has become triangles. What the GPU's driver does with them is not measured.

#include "core/events/events_queue.h"
#include "core/lifetime/bin.h"
#include "core/serialization/yaml.h"
#include "core/text/concat.h"
#include "display/content_readers.h"
#include "graphics/caps.h"
#include "graphics/tree_painter.h"
#include "tests/support/test_game.h"
#include "tests/support/test_resources.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/ui_types.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"
#include "ui/window/ui_window.h"

#include <benchmark/benchmark.h>

namespace quintfell {

namespace {

// Must equal "duplicate" in the description below, because namesFrom makes one name for each row.
constexpr int ROWS = 40;
constexpr Size WINDOW_STAGE{960, 640};

// The one row described here is repeated 40 times, in two columns. Each copy has its own ^index,
// with which it picks its name from the ^names given at opening. The number is linked to the same
// "fish" in all rows.
constexpr std::string_view ROWS_WINDOW = R"(
layout: {type: layout/grid, elementsInRow: 2, hspacing: 8, vspacing: 2}
duplicate: 40
setindex: ^index
elements:
  - type: ui/node
    layout: {type: layout/horizontal, hspacing: 8, valign: middle}
    elements:
      - {type: ui/image, animation: {resource: bench_icon}}
      - type: ui/text
        label: {width: 200, height: 28, fontsize: 18}
        links: [{type: link/array, values: ^names, index: ^index}]
      - type: ui/text
        bitmapLabel: {font: digits, width: 90, height: 28}
        links: [{type: link/gamestats, id: fish}]
      - type: ui/button
        normal: {background: {resource: bench_button}, label: {text: Buy, width: 100, height: 28, fontsize: 18}}
)";

void describeRowsWindow() {
    registerDisplayReaders();
    registerUITypes(TypeFactory::instance());
    Caps::init({.screenDpi = 160});
    TestResources::picture("bench_icon", Bitmap::transparent(28, 28));
    TestResources::picture("bench_button", Bitmap::transparent(100, 28));
    TestResources::picture("bench_digit", Bitmap::transparent(12, 20));
    // The ten digits share one picture, so any number of the same length gives the same shapes.
    Value::List alphabet;
    for (int digit = 0; digit < 10; ++digit)
        alphabet.emplace_back(ValueMap{{"char", concat(digit)}, {"res", "bench_digit"}});
    TestResources::description("bench_digits", ValueMap{{"alphabet", std::move(alphabet)}});
    // Connects the font name "digits", which the window uses, with the alphabet described above.
    TestResources::description("conf_base_ui_options", readYaml("fonts: [{name: digits, conf: bench_digits}]"));
    TestResources::description("conf_region_ui_options", ValueMap());
    TestResources::description("conf_platform_ui_options", ValueMap());
    TestResources::description("conf_timer", readYaml("period: 1000"));
    TestResources::description("window_rows", readYaml(ROWS_WINDOW));
}

// namesFrom(40) gives "Whiskers 40" to "Whiskers 79".
Archive namesFrom(int first) {
    Value::List names;
    for (int row = 0; row < ROWS; ++row)
        names.emplace_back(concat("Whiskers ", first + row));
    return Archive().with("^names", Value(std::move(names)));
}

// A game with one stage for the window. Opening and closing each end with a frame, so their times
// include all that follows from them, up to the triangles.
class RowsStage {
public:
    RowsStage() {
        m_globals.options().readResources();
        m_game.stats.updateStatsRealValue("fish", 12'000);
    }

    // Runs before the members are destroyed, so the window and the contents of the bin go while
    // the game and the stage still exist.
    ~RowsStage() {
        m_windows.close();
        Bin::freeAll();
    }

    void open(const Archive& names) {
        m_windows.openWindow("window_rows", {}, names);
        frame();
    }

    void close() {
        m_windows.closeTopWindow();
        frame();
    }

    // One call changes the number in all 40 rows.
    void changeNumbers() { m_game.stats.addStatsLocalDelta("fish", 1); }

    // The order matters: events come first, so that their effects are visible in this frame, then
    // the window's tick, and then the triangles. The bin is emptied last, after the tree has been
    // walked.
    void frame() {
        EventsQueue::instance().processAll();
        m_windows.tick();
        m_painter.collect(m_stage, 1);
        Bin::freeAll();
    }

    double triangles() const { return static_cast<double>(m_painter.counts().triangles); }

private:
    // Must remain the first member, since the ones below are initialized after it and may need the
    // resources. The static inside limits the work to the first stage, although each stage
    // initializes this member.
    [[maybe_unused]] bool m_described = [] {
        static const bool once = (describeRowsWindow(), true);
        return once;
    }();
    // The game and the stage are declared before the objects that refer to them, and thus outlive
    // them.
    TestGame m_game;
    DisplayNode m_stage;
    UIGlobalsCache m_globals{{.productsChanged = [this]() -> IObservable& { return m_game.screenSignal; }}};
    UIDragDispatcher m_drags{m_stage};
    UIDispatcher m_windows{m_game, m_stage, WINDOW_STAGE};
    TreePainter m_painter;
};

// Shows the same 40 names each time, so from the second iteration on, no text is new.
void openRows(benchmark::State& state) {
    RowsStage stage;
    const Archive names = namesFrom(0);
    for ([[maybe_unused]] auto _ : state) {
        stage.open(names);
        stage.close();
    }
}

// Opens the window with names that were never shown before.
void openNewRows(benchmark::State& state) {
    RowsStage stage;
    // Static, because the library may call this function several times to find the number of
    // iterations. The names continue from call to call: 40 to 79, then 80 to 119. 0 to 39 are left
    // to the other benchmarks.
    static int first = 0;
    for ([[maybe_unused]] auto _ : state) {
        stage.open(namesFrom(first += ROWS));
        stage.close();
    }
}

// The window stays open, so the time is that of new numbers in all rows and one frame.
void changeRows(benchmark::State& state) {
    RowsStage stage;
    stage.open(namesFrom(0));
    for ([[maybe_unused]] auto _ : state) {
        stage.changeNumbers();
        stage.frame();
    }
}

// Nothing changes between the frames, so this is the base cost of an open window, to compare with
// changeRows.
void idleRows(benchmark::State& state) {
    RowsStage stage;
    stage.open(namesFrom(0));
    for ([[maybe_unused]] auto _ : state)
        stage.frame();
    state.counters["triangles"] = stage.triangles();
}

} // namespace

BENCHMARK(openRows)->Name("window/open")->Unit(benchmark::kMillisecond);
BENCHMARK(openNewRows)->Name("window/open_new_texts")->Unit(benchmark::kMillisecond);
BENCHMARK(changeRows)->Name("window/change")->Unit(benchmark::kMillisecond);
BENCHMARK(idleRows)->Name("window/idle")->Unit(benchmark::kMillisecond);

} // namespace quintfell
