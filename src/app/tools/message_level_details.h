#pragma once

#include "core/logger/logger.h"
#include "core/math/geometry.h"

#include <cstdint>
#include <string>
#include <string_view>

// How the console treats the lines of each level. Times are in milliseconds.
namespace quintfell::MessageLevelDetails {

Color colorByLevel(MessageLevel level);

// Returns true if the backlog doesn't keep lines of this level.
bool skipedByLevel(MessageLevel level);

// Returns true if the console doesn't show lines of this level.
bool hiddenByLevel(MessageLevel level);

// Returns a line for the backlog, such as "[E][5] message".
std::string formatBacklog(std::int64_t time, MessageLevel level, std::string_view message);

// Returns a line for the console, such as "[00:00:00.005]message".
std::string formatView(std::int64_t time, MessageLevel level, std::string_view message);

} // namespace quintfell::MessageLevelDetails
