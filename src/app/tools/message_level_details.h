#pragma once

#include "core/logger/logger.h"
#include "core/math/geometry.h"

#include <cstdint>
#include <string>
#include <string_view>

// What the console makes of the lines of each level. Times are in milliseconds.
namespace quintfell::MessageLevelDetails {

Color colorByLevel(MessageLevel level);

// Not kept in the backlog.
bool skipedByLevel(MessageLevel level);

// Not shown in the view.
bool hiddenByLevel(MessageLevel level);

// "[E][5] message"
std::string formatBacklog(std::int64_t time, MessageLevel level, std::string_view message);

// "[00:00:00.005]message"
std::string formatView(std::int64_t time, MessageLevel level, std::string_view message);

} // namespace quintfell::MessageLevelDetails
