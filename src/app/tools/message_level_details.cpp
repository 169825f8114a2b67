/*
 * Decides how a log line appears by its level: its color, whether the backlog skips it, whether
 * the view hides it, and its text in each place. The functions hold no state, so they can be
 * called in any order. COPYLOG is the special case: it is white, stays out of the backlog and is
 * shown without a time.
 */
#include "app/tools/message_level_details.h"

#include "app/tools/console_skin.h"
#include "core/text/string_utils.h"

#include <utility>

namespace quintfell::MessageLevelDetails {

Color colorByLevel(MessageLevel level) {
    const std::pair<MessageLevel, Color> colors[]{
        {MessageLevel::DEBUG, ConsoleSkin::MESSAGE_LEVEL_DEBUG_COLOR},
        {MessageLevel::INFO, ConsoleSkin::MESSAGE_LEVEL_INFO_COLOR},
        {MessageLevel::WARNING, ConsoleSkin::MESSAGE_LEVEL_WARNING_COLOR},
        {MessageLevel::ERROR, ConsoleSkin::MESSAGE_LEVEL_ERROR_COLOR},
        {MessageLevel::CUSTOM1, ConsoleSkin::MESSAGE_LEVEL_CUSOM1_COLOR},
        {MessageLevel::CUSTOM2, ConsoleSkin::MESSAGE_LEVEL_CUSOM2_COLOR},
        {MessageLevel::CUSTOM3, ConsoleSkin::MESSAGE_LEVEL_CUSOM3_COLOR},
        {MessageLevel::COPYLOG, WHITE},
    };
    for (const auto& [known, color] : colors)
        if (known == level)
            return color;
    // TRACE has no row in the table, so it ends here, as does a level that the table doesn't know.
    return ConsoleSkin::MESSAGE_LEVEL_TRACE_COLOR;
}

bool skipedByLevel(MessageLevel level) {
    return level == MessageLevel::COPYLOG;
}

bool hiddenByLevel(MessageLevel level) {
    return level == MessageLevel::TRACE || level == MessageLevel::DEBUG || level == MessageLevel::INFO;
}

std::string formatBacklog(std::int64_t time, MessageLevel level, std::string_view message) {
    return concat("[", level.tag(), "][", time, "] ", message);
}

std::string formatView(std::int64_t time, MessageLevel level, std::string_view message) {
    if (level == MessageLevel::COPYLOG)
        return std::string(message);
    const auto padded = [](std::int64_t number, std::size_t width) {
        return StringUtils::formatUIntWithLeadingZeros(static_cast<std::uint32_t>(number), width);
    };
    // For example, 3,723,004 ms becomes 01:02:03.004. The hours are not reduced modulo 24, so a
    // day and an hour counts as 25.
    return concat("[", padded(time / 3'600'000, 2), ":", padded(time / 60'000 % 60, 2), ":",
                  padded(time / 1000 % 60, 2), ".", padded(time % 1000, 3), "]", message);
}

} // namespace quintfell::MessageLevelDetails
