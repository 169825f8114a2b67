/*
 * Joins the log, the input line and the event queue. Log messages come in through write(), which
 * files them in the backlog and in the visible log by separate filters. Keystrokes come in through
 * takeKeystroke(), and Enter turns the input line into a command event, followed by a check event
 * that reports a command nobody has handled. Other code can show, hide or prefill the console by
 * events, to which the constructor subscribes.
 */
#include "app/tools/console.h"

#include "app/tools/message_level_details.h"
#include "core/console/console_events.h"
#include "core/scripts/executor.h"
#include "core/text/concat.h"
#include "core/text/joined.h"
#include "core/timers/timers.h"
#include "platform/window/window.h"

#include <algorithm>

namespace quintfell {

Console::Console(DisplayNode& stage, std::function<std::string()> environmentReport)
    : m_stage(stage), m_environmentReport(std::move(environmentReport)) {
    m_background.addRectangle(ConsoleSkin::BACKGROUND, 0x000000, ConsoleSkin::BACKGROUND_ALPHA);
    m_background.toggleTouchable(false);
    m_background.attachTo(m_canvas);
    m_logView.attachTo(m_canvas);
    m_input.attachTo(m_canvas);

    EventsQueue& queue = EventsQueue::instance();
    m_subscriptions.push_back(queue.subscribe<EvRewriteConsoleInput>(
        [this](EvRewriteConsoleInput& event) { m_input.rewrite(event.newContent); }));
    // runInput() posts this check right behind its command, so the flag is read after the
    // command's subscribers have had their turn.
    m_subscriptions.push_back(queue.subscribe<EvCheckHandled>([this](EvCheckHandled& check) {
        if (!*check.handled)
            write(concat(" Unknown command: ", check.name), MessageLevel::ERROR);
    }));
    m_subscriptions.push_back(queue.subscribe<IEvent>(EvToggleConsole::SHOW, [this](IEvent&) { show(); }));
    m_subscriptions.push_back(queue.subscribe<IEvent>(EvToggleConsole::HIDE, [this](IEvent&) { hide(); }));
    m_subscriptions.push_back(queue.subscribe<IEvent>(EvToggleConsole::TOGGLE, [this](IEvent&) { toggle(); }));
}

// The two filters are independent, so a line can be in the backlog, and thus in the text of
// "copylog", without being shown. The time is read once, so that both copies carry the same one.
void Console::write(std::string_view message, MessageLevel level) {
    using namespace MessageLevelDetails;
    const std::int64_t time = RealTimer::globalTimer().time();
    if (!skipedByLevel(level))
        m_lines.push_back(formatBacklog(time, level, message));
    if (!hiddenByLevel(level))
        m_logView.writeLines(formatView(time, level, message), colorByLevel(level));
}

std::vector<std::string> Console::getFirstMessages(int count) const {
    return {m_lines.begin(), m_lines.begin() + atMostAll(count)};
}

std::vector<std::string> Console::getLastMessages(int count) const {
    return {m_lines.end() - atMostAll(count), m_lines.end()};
}

// Keeps the iterators of both callers inside the backlog: with 10 lines, a count of 256 gives 10
// and a count of -1 gives 0.
int Console::atMostAll(int count) const {
    return std::clamp(count, 0, static_cast<int>(m_lines.size()));
}

void Console::show() {
    // Without this, a second call would wipe a half-typed line.
    if (visible())
        return;
    m_canvas.attachTo(m_stage);
    m_logView.setShown(true);
    m_input.setText("");
    m_input.takeFocus();
}

void Console::hide() {
    m_input.dropFocus();
    m_logView.setShown(false);
    m_canvas.detachFromParent();
}

bool Console::takeKeystroke(const Keystroke& keystroke) {
    // Releases are passed on. While the console is hidden, it takes only the backquote, so Back,
    // Enter and the arrows still reach the game.
    if (!keystroke.down || (!visible() && keystroke.keyCode != Key::BACKQUOTE))
        return false;
    switch (keystroke.keyCode) {
    case Key::BACKQUOTE:
    case Key::BACK: // a phone has no other key that could close the console
        toggle();
        return true;
    case Key::ENTER:
        runInput();
        return true;
    case Key::UP:
    case Key::DOWN:
        takeArrow(keystroke);
        return true;
    case Key::PAGE_UP:
        m_logView.scrollBy(-ConsoleLogView::PAGE);
        return true;
    case Key::PAGE_DOWN:
        m_logView.scrollBy(ConsoleLogView::PAGE);
        return true;
    default:
        return false;
    }
}

// Plain arrows walk through the history. With Ctrl they scroll by one line, with Ctrl and Shift by
// a page of 28 lines, and with Ctrl and Alt to either end, where Shift no longer matters.
void Console::takeArrow(const Keystroke& keystroke) {
    const bool up = keystroke.keyCode == Key::UP;
    if (!keystroke.ctrl)
        up ? m_input.navigateHistoryBack() : m_input.navigateHistoryForward();
    else if (keystroke.alt)
        up ? m_logView.scrollToTheBeginning() : m_logView.scrollToTheEnd();
    else
        m_logView.scrollBy((up ? -1 : 1) * (keystroke.shift ? ConsoleLogView::PAGE : 1));
}

void Console::runInput() {
    std::optional<ConsoleCommand> command = ConsoleCommand::tryParse(m_input.completeCommand());
    // The line is in the history by now, even if it can't be parsed, so the developer can fetch it
    // back and correct it.
    if (!command)
        return;
    if (command->name == "copylog")
        return copyLog(*command);
    auto event = std::make_unique<EvConsoleCommand>(std::move(*command));
    // The check is made from the command event, so this has to happen before that event is moved
    // into the queue.
    auto check = std::make_unique<EvCheckHandled>(*event);
    EventsQueue::instance().post(std::move(event));
    EventsQueue::instance().post(std::move(check));
}

void Console::copyLog(const ConsoleCommand& command) {
    // The report goes through write() so that it joins the backlog before the backlog is copied
    // below.
    if (command.argOrElse(0, "") == "debug") {
        write("Environment:", MessageLevel::CUSTOM1);
        write(m_environmentReport(), MessageLevel::CUSTOM1);
        write("Executors:", MessageLevel::CUSTOM1);
        for (const Executor* executor : Executor::debug_executors())
            write(executor->debug_report(), MessageLevel::CUSTOM1);
    }
    Window::setClipboard(validUtf8(joined(m_lines, "\r\n")));
}

} // namespace quintfell
