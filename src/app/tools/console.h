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

// The developer console, which the backquote key shows and hides. It is the log's main sink: it keeps every line of the
// run, and shows warnings, errors and the answers of commands. What is typed goes to the events queue, to whoever knows
// the word; only "copylog" is its own.
class Console final : public ILoggerSink {
public:
    // It lies in the stage while it is shown. The report is what "copylog debug" tells about the environment.
    Console(DisplayNode& stage, std::function<std::string()> environmentReport);

    void write(std::string_view message, MessageLevel level) override;
    std::vector<std::string> getFirstMessages(int count) const;
    std::vector<std::string> getLastMessages(int count) const override;

    bool visible() const { return m_canvas.parent() != nullptr; }
    void show();
    void hide();

    // True when the key was the console's: neither the input line nor the game must get it then.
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
    std::vector<std::string> m_lines; // the backlog
    DisplayNode m_canvas;
    QuadBatch m_background;
    ConsoleLogView m_logView;
    ConsoleInput m_input;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
