/*
 * Opens windows from a queue, one after another, with its own services in place of a game's. Each
 * tick opens the next window if none is open, then advances the stats, scripts, tooltips, windows
 * and pointer. The tooltips and the sample list live in a global cache, which the constructor
 * prepares and the destructor resets.
 */
#include "app/window_show.h"

#include "core/timers/clock.h"
#include "display/animation/composite_animation.h"
#include "ui/link/link_type.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

namespace {

constexpr int FULL = 100;
constexpr int FRAMES_A_STEP = 3;
constexpr int SAMPLES_IN_LIST = 12;
constexpr double SAMPLE_WAIT = 3'900'000; // milliseconds

class DeviceTime final : public ITimeContext {
public:
    double currentTime() const override { return static_cast<double>(Clock::now()); }
};

// Pushes sample data in place of a game's links: a running timer, and a checkbox state that depends on a radio group.
class SampleLink {
public:
    explicit SampleLink(UIQuery& q) { q.watch(groupOf(q).changed()); }

    void answer(UIQuery& q) {
        if (q.word() == "timer")
            q.push(UITimerUpdateRequest{m_end, SAMPLE_WAIT, m_time});
        else if (q.word() == "checked")
            q.push(UICheckboxState{"sample", !groupOf(q).isActive(0)});
        else
            q.warnUnknownWord();
    }

private:
    static RadioGroup& groupOf(UIQuery& q) { return UIGlobalsCache::instance().getRadioGroup(q.text("group")); }

    DeviceTime m_time;
    // Declared after m_time, because its initializer reads that clock. The end is fixed here, so
    // repeated answers describe the same timer.
    double m_end = m_time.currentTime() + SAMPLE_WAIT;
};

class SampleElement final : public VisualElement {
public:
    SampleElement() : VisualElement("sample") { m_hearts.attachTo(root()); }

    void tick() override { m_hearts.tick(); }

private:
    CompositeAnimation m_hearts{"fx_hearts"};
};

} // namespace

void WindowShow::registerTypes() {
    static const LinkClass<SampleLink> type{"link/sample", "SampleLink", "parameter", {"timer", "checked"}};
    // The initializer of a static variable runs once, so later calls don't register the type
    // again.
    [[maybe_unused]] static const bool once = (type.registerIn(TypeFactory::instance()), true);
}

WindowShow::WindowShow(DisplayNode& root, Size stage, std::deque<std::string> ids)
    : m_ids(std::move(ids)), m_pointer(root), m_windows(static_cast<UIContext&>(*this), m_canvas, stage) {
    m_stats.updateStatsRealValue("full", FULL);
    m_windows.visualElements().attachElement(std::make_shared<SampleElement>());
    m_canvas.attachTo(root);

    UIGlobalsCache& globals = UIGlobalsCache::instance();
    globals.getPaymentProductsScroll("samples").setLength(SAMPLES_IN_LIST);
    globals.tooltips().attachWindowTo(root);
    globals.tooltips().activateView();
}

WindowShow::~WindowShow() {
    // The windows close before the cache is reset. The tooltips belong to the cache and not to
    // this object, so they must be taken off the root here.
    m_windows.close();
    UIGlobalsCache::instance().tooltips().detachWindowFromParent();
    UIGlobalsCache::instance().reset();
}

void WindowShow::tick() {
    if (!m_ids.empty() && !m_windows.anyWindowOpened()) {
        m_windows.openWindow(m_ids.front());
        m_ids.pop_front();
    }
    // Rises by 1 every 3 frames and wraps after 100: frame 2 gives 0, frame 3 gives 1, frame 302
    // gives 100 and frame 303 gives 0.
    m_stats.updateStatsRealValue("rising", ++m_frame / FRAMES_A_STEP % (FULL + 1));
    m_juggler.tick();
    UIGlobalsCache::instance().tooltips().tick();
    m_windows.tick();
    m_pointer.tick();
}

} // namespace quintfell
