#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A line of the developer console: a word and its arguments. An argument can't contain a blank, because there is no
// quoting.
struct ConsoleCommand {
    // Returns nothing if the line has no word. Only blanks separate words, tabs don't.
    static std::optional<ConsoleCommand> tryParse(std::string_view line);

    std::string argOrElse(std::size_t index, std::string_view otherwise) const;

    std::string name;
    std::vector<std::string> args;
};

} // namespace quintfell
