#pragma once

#include "core/console/console_command.h"
#include "core/logger/logger.h"
#include "core/math/geometry.h"
#include "core/serialization/value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// Reads the arguments of a console command, for as long as that runs. One that is missing or can't be read gives the
// default.
class CommandArguments {
public:
    CommandArguments(const ConsoleCommand& command) : m_command(command) {}

    const std::string& name() const { return m_command.name; }
    const std::vector<std::string>& all() const { return m_command.args; }
    std::size_t size() const { return all().size(); }
    bool empty() const { return all().empty(); }

    std::string text(std::size_t index, std::string_view otherwise = {}) const;
    bool flag(std::size_t index, bool otherwise) const;
    std::int32_t integer(std::size_t index, std::int32_t otherwise = 0) const;
    double number(std::size_t index, double otherwise = 0) const;

    // None when anything in the argument is no part of a number: "12abc" may be a name.
    std::optional<double> wholeNumber(std::size_t index) const;

    // An integer; a negative one is 0.
    std::int32_t count(std::size_t index, std::int32_t otherwise = 0) const;

    // From this number and the next.
    Point point(std::size_t index) const { return {number(index), number(index + 1)}; }

    // A missing one is an empty map. None, and a line in the console, for what is no JSON.
    std::optional<Value> json(std::size_t index) const;

    // Writes "Usage: ", the command's word and the pattern.
    void usage(std::string_view pattern, MessageLevel level = MessageLevel::CUSTOM1) const;

private:
    const ConsoleCommand& m_command;
};

} // namespace quintfell
