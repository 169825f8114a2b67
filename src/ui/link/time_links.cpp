#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/timers/timers.h"
#include "ui/link/generic_links.h"
#include "ui/link/link_type.h"
#include "ui/text/time_format.h"
#include "ui/window/ui_dispatcher.h"

#include <algorithm>

namespace quintfell {

namespace {

// Returns the signal of the interface's timer, or null if there is no window manager.
IObservable* interfaceBeat() {
    UIDispatcher* windows = UIDispatcher::instance();
    return windows ? &windows->timer().signal() : nullptr;
}

struct RunningTimer {
    double timeLeft;
    double duration;
    const ITimeFormat* format;
};

void pushTimeLeft(const RunningTimer& timer, UIQuery& q) {
    if (timer.format)
        q.push(timer.format->format(std::max(timer.timeLeft, 0.0)));
}

const std::vector<UIWord<const RunningTimer*, UIQuery>> TIMER_WORDS{
    {"timeLeft", pushTimeLeft},
    {"phase", [](auto& timer, UIQuery& q) { q.push(timer.duration != 0 ? 1 - timer.timeLeft / timer.duration : 0); }},
};

// Shows the timer that its own "timeLinks" report. While the timer runs, the text is updated at each beat of the
// interface.
class UILinkTimer {
public:
    explicit UILinkTimer(UIQuery& q)
        : m_link(q.link()),
          m_run(findWord(TIMER_WORDS, q.word(), nullptr)),
          m_format(q.keys().getObject<ITimeFormat>("format")),
          m_ticker([this] { m_link.requestUpdate(); }) {
        if (!m_format && q.word() == "timeLeft")
            Logger::error("[UILinkTimer] format is required for parameter: timeLeft");
        m_timeLinks = UILink::createList(q.keys(), "timeLinks", [this] {
            if (validateTime())
                m_link.requestUpdate();
        });
        validateTime();
    }

    void answer(UIQuery& q) const {
        if (q.word().empty())
            return q.vote(isRunning());
        if (isRunning())
            m_run({*m_time.endTime - m_time.timeContext->currentTime(), m_time.duration.value_or(0), m_format.get()},
                  q);
    }

private:
    bool isRunning() const { return m_time.endTime.value_or(0) != 0 && m_time.timeContext; }

    // Reads the timer from the links. Returns true if it is another one. If the links report nothing, the timer has
    // stopped.
    bool validateTime() {
        const UIControlState state = UILink::getListState(m_timeLinks);
        UITimerUpdateRequest time;
        for (const UIData& data : state.data())
            if (const auto* request = std::get_if<UITimerUpdateRequest>(&data))
                time = *request;
        if (time == m_time)
            return false;
        m_time = time;
        m_ticker.safeReconnect(isRunning() ? interfaceBeat() : nullptr);
        return true;
    }

    UILink& m_link; // the owner of this object
    UIWord<const RunningTimer*, UIQuery>::Run m_run;
    std::unique_ptr<ITimeFormat> m_format;
    UITimerUpdateRequest m_time;
    UILinks m_timeLinks;
    SignalSubscription m_ticker;
};

// Shows or hides its control some frames after the link was made, at the next beat of the interface.
class UILinkTimeKeeper {
public:
    explicit UILinkTimeKeeper(UIQuery& q) {
        m_timer.start(toUInt32(q.number("delay")));
        if (IObservable* beat = interfaceBeat())
            q.watch(*beat);
        if (q.word() != "show" && q.word() != "hide")
            q.warnUnknownWord();
    }

    void answer(UIQuery& q) const {
        const bool shows = q.word() == "show";
        q.vote({.showIfTrue = shows, .hideIfTrue = !shows}, m_timer.finished());
    }

private:
    FrameTimer m_timer;
};

} // namespace

void registerTimeLinks(TypeFactory& factory) {
    registerTables(factory, LinkClass<UILinkTimer>{"link/timer", "UILinkTimer", "parameter", wordsOf(TIMER_WORDS)},
                   LinkClass<UILinkTimeKeeper>{"link/timekeeper", "UILinkTimeKeeper", "action", {"show", "hide"}});
}

} // namespace quintfell
