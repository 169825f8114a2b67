#include "app/command_line.h"

#include <cstdio>
#include <map>
#include <string_view>

namespace quintfell {

namespace {

const std::map<std::string_view, bool CommandLine::*> SWITCHES{
    {"--help", &CommandLine::help},
    {"--stats", &CommandLine::stats},
};

const std::map<std::string_view, std::string CommandLine::*> TEXT_ARGUMENTS{
    {"--client", &CommandLine::client},
    {"--screenshot", &CommandLine::screenshot},
    {"--start-address", &CommandLine::startAddress},
    {"--user-info", &CommandLine::userInfo},
};

bool readArgument(CommandLine& line, std::string_view name, const std::string& value) {
    if (name == "--frames")
        return std::sscanf(value.c_str(), "%d", &line.frames) == 1 && line.frames > 0;
    if (name == "--size")
        return std::sscanf(value.c_str(), "%lfx%lf", &line.size.width, &line.size.height) == 2;
    if (name == "--click") {
        CommandLine::Click& click = line.clicks.emplace_back();
        return std::sscanf(value.c_str(), "%lf,%lf@%d", &click.place.x, &click.place.y, &click.frame) == 3;
    }
    if (const auto text = TEXT_ARGUMENTS.find(name); text != TEXT_ARGUMENTS.end())
        line.*text->second = value;
    else if (name == "--show")
        line.show.push_back(value);
    else if (const std::size_t sign = value.find('='); name == "--option" && sign != std::string::npos)
        line.options.set(value.substr(0, sign), value.substr(sign + 1));
    else
        return false;
    return true;
}

} // namespace

std::optional<CommandLine> CommandLine::read(std::span<const char* const> arguments) {
    CommandLine line;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        if (const auto flag = SWITCHES.find(name); flag != SWITCHES.end())
            line.*flag->second = true;
        else if (++i == arguments.size() || !readArgument(line, name, arguments[i]))
            return std::nullopt;
    }
    return line;
}

} // namespace quintfell
