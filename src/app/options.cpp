#include "app/options.h"

#include <cstdio>
#include <string_view>

namespace quintfell {

std::optional<Options> Options::read(std::span<const char* const> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        bool* const flag = name == "--help"     ? &options.help
                           : name == "--server" ? &options.server
                           : name == "--stats"  ? &options.stats
                                                : nullptr;
        if (flag) {
            *flag = true;
            continue;
        }
        if (++i == arguments.size())
            return std::nullopt;
        const char* value = arguments[i];
        const bool isMeasure =
            (name == "--frames" && std::sscanf(value, "%d", &options.frames) == 1 && options.frames > 0) ||
            (name == "--size" && std::sscanf(value, "%lfx%lf", &options.size.width, &options.size.height) == 2);
        if (isMeasure)
            continue;
        Click click{};
        if (name == "--show")
            options.show.emplace_back(value);
        else if (name == "--client")
            options.client = value;
        else if (name == "--screenshot")
            options.screenshot = value;
        else if (name == "--click" &&
                 std::sscanf(value, "%lf,%lf@%d", &click.place.x, &click.place.y, &click.frame) == 3)
            options.clicks.push_back(click);
        else
            return std::nullopt;
    }
    return options;
}

} // namespace quintfell
