/*
 * Turns the words of a console command into typed values. The methods flag(), integer() and
 * number() fetch the word through text() and leave it to a parser to fall back on the caller's
 * default, while strictNumber() and json() return an empty optional for input that they can't
 * read.
 */
#include "app/tools/command_arguments.h"

#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/text/string_utils.h"

#include <algorithm>
#include <charconv>

namespace quintfell {

std::string CommandArguments::text(std::size_t index, std::string_view otherwise) const {
    return m_command.argOrElse(index, otherwise);
}

bool CommandArguments::flag(std::size_t index, bool otherwise) const {
    return StringUtils::safeParseBoolean(text(index), otherwise);
}

std::int32_t CommandArguments::integer(std::size_t index, std::int32_t otherwise) const {
    return StringUtils::safeParseInt(text(index), otherwise);
}

double CommandArguments::number(std::size_t index, double otherwise) const {
    return StringUtils::safeParseNumber(text(index), otherwise);
}

std::optional<double> CommandArguments::strictNumber(std::size_t index) const {
    const std::string word = text(index);
    double number = 0;
    const char* end = word.data() + word.size();
    // The parser stops at the first character that doesn't fit, so for "12abc" it ends at the 'a',
    // short of the end. An empty word needs its own test, since there the start already is the
    // end.
    return std::from_chars(word.data(), end, number).ptr == end && !word.empty() ? std::optional(number) : std::nullopt;
}

// The lower limit holds for the default too: an argument or a default of -5 gives 0.
std::int32_t CommandArguments::count(std::size_t index, std::int32_t otherwise) const {
    return std::max(0, integer(index, otherwise));
}

std::optional<Value> CommandArguments::json(std::size_t index) const {
    try {
        return readJson(text(index, "{}"));
    } catch (const DataError& fault) {
        Logger::custom1(concat(name(), ": ", fault.what()));
        return std::nullopt;
    }
}

void CommandArguments::usage(std::string_view pattern, MessageLevel level) const {
    Logger::write(concat("Usage: ", name(), " ", pattern), level);
}

} // namespace quintfell
