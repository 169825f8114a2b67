#pragma once

#include "core/console/console_command.h"
#include "core/events/events_queue.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// A console command. Every subscriber that knows its word runs it and marks it as handled.
struct EvConsoleCommand final : IEvent {
    static inline const EventId ID;

    // Posts the command. Returns false if the line has no word.
    static bool post(std::string_view line) {
        std::optional<ConsoleCommand> parsed = ConsoleCommand::tryParse(line);
        if (parsed)
            postEvent<EvConsoleCommand>(std::move(*parsed));
        return parsed.has_value();
    }

    explicit EvConsoleCommand(ConsoleCommand newCommand) : command(std::move(newCommand)) {}
    const EventId& id() const override { return ID; }

    ConsoleCommand command;
    // Shared, because the console reads it after the event was destroyed.
    const std::shared_ptr<bool> handled = std::make_shared<bool>(false);
};

// The console posts this after a typed command, to report it if nobody has handled it.
struct EvCheckHandled final : IEvent {
    static inline const EventId ID;

    explicit EvCheckHandled(const EvConsoleCommand& event) : name(event.command.name), handled(event.handled) {}
    const EventId& id() const override { return ID; }

    const std::string name;
    const std::shared_ptr<const bool> handled;
};

class EvToggleConsole final : public IEvent {
public:
    static inline const EventId SHOW;
    static inline const EventId HIDE;
    static inline const EventId TOGGLE;

    explicit EvToggleConsole(const EventId& id) : m_id(id) {}
    const EventId& id() const override { return m_id; }

private:
    const EventId& m_id;
};

// Puts a text into the console's input line, from where a developer can copy it.
struct EvRewriteConsoleInput final : IEvent {
    static inline const EventId ID;

    explicit EvRewriteConsoleInput(std::string text) : newContent(std::move(text)) {}
    const EventId& id() const override { return ID; }

    const std::string newContent;
};

// One row in a table of commands.
struct ConsoleWord {
    std::string_view name;
    std::function<void(const ConsoleCommand&)> run;
};

// Runs the commands of the table for as long as the subscription is held.
[[nodiscard]] inline Subscription answerConsole(std::vector<ConsoleWord> table) {
    return EventsQueue::instance().subscribe<EvConsoleCommand>([table = std::move(table)](EvConsoleCommand& event) {
        const auto row = std::ranges::find(table, event.command.name, &ConsoleWord::name);
        if (row == table.end())
            return;
        row->run(event.command);
        *event.handled = true;
    });
}

} // namespace quintfell
