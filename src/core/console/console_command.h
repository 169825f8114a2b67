#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A line for the developer console: a word and its arguments. There is no quoting, so no argument holds a blank.
struct ConsoleCommand {
    // None when the line holds no word. Only blanks part words; a tab doesn't.
    static std::optional<ConsoleCommand> tryParse(std::string_view line);

    std::string argOrElse(std::size_t index, std::string_view otherwise) const;

    std::string name;
    std::vector<std::string> args;
};

} // namespace quintfell
