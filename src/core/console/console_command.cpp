/*
 * Splits a console line at blanks into a name and its arguments.
 */
#include "core/console/console_command.h"

#include <algorithm>

namespace quintfell {

std::optional<ConsoleCommand> ConsoleCommand::tryParse(std::string_view line) {
    std::vector<std::string> words;
    for (std::size_t begin = 0; begin < line.size();) {
        // Without a further blank, find() returns npos, which min() turns into the end of the
        // line.
        const std::size_t end = std::min(line.find(' ', begin), line.size());
        // Blanks in a row give empty pieces, which are skipped.
        if (end > begin)
            words.emplace_back(line.substr(begin, end - begin));
        begin = end + 1;
    }
    if (words.empty())
        return std::nullopt;
    return ConsoleCommand{words.front(), {words.begin() + 1, words.end()}};
}

std::string ConsoleCommand::argOrElse(std::size_t index, std::string_view otherwise) const {
    return index < args.size() ? args[index] : std::string(otherwise);
}

} // namespace quintfell
