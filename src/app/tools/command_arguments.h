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

// Reads the arguments of a console command. An argument that is missing or invalid gives the default value. This object
// must not outlive the command.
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

    // Returns nothing unless the whole argument is a number, because "12abc" may be a name.
    std::optional<double> strictNumber(std::size_t index) const;

    // Like integer(), but returns 0 instead of a negative number.
    std::int32_t count(std::size_t index, std::int32_t otherwise = 0) const;

    // Returns the point with this argument as x and the next one as y.
    Point point(std::size_t index) const { return {number(index), number(index + 1)}; }

    // Returns an empty map if the argument is missing. If it isn't valid JSON, writes the error to the console and
    // returns nothing.
    std::optional<Value> json(std::size_t index) const;

    // Writes "Usage: ", the command's word and the pattern.
    void usage(std::string_view pattern, MessageLevel level = MessageLevel::CUSTOM1) const;

private:
    const ConsoleCommand& m_command;
};

} // namespace quintfell
