#pragma once

#include "app/tools/console_input.h"
#include "app/tools/console_log_view.h"
#include "core/events/subscription.h"
#include "core/logger/logger.h"
#include "graphics/quad_batch.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

struct ConsoleCommand;

// The developer console, which the backquote key shows and hides. It is the log's main sink: it keeps all lines of the
// run, and shows warnings, errors and the output of commands. A typed command is posted as an event, for the
// subscribers that know its word. The console itself only runs "copylog".
class Console final : public ILoggerSink {
public:
    // While the console is shown, it is a child of the stage. "copylog debug" adds the environment report to the log.
    Console(DisplayNode& stage, std::function<std::string()> environmentReport);

    void write(std::string_view message, MessageLevel level) override;
    std::vector<std::string> getFirstMessages(int count) const;
    std::vector<std::string> getLastMessages(int count) const override;

    bool visible() const { return m_canvas.parent() != nullptr; }
    void show();
    void hide();

    // Returns true if the console has used the key. Then neither the input line nor the game may get it.
    bool takeKeystroke(const Keystroke& keystroke);

    const ConsoleLogView& logView() const { return m_logView; }
    const ConsoleInput& input() const { return m_input; }

private:
    void toggle() { visible() ? hide() : show(); }
    void takeArrow(const Keystroke& keystroke);
    void runInput();
    void copyLog(const ConsoleCommand& command);
    int atMostAll(int count) const;

    DisplayNode& m_stage;
    std::function<std::string()> m_environmentReport;
    std::vector<std::string> m_lines; // the backlog: the lines since the start
    DisplayNode m_canvas;
    QuadBatch m_background;
    ConsoleLogView m_logView;
    ConsoleInput m_input;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
