#pragma once

#include "core/logger/logger.h"

#include <string_view>

namespace quintfell {

// The results of web service calls, purchases and social dialogs. The web service may also return other texts.
namespace ResultCode {
inline constexpr std::string_view E_OK = "E_OK";
inline constexpr std::string_view E_CANCEL = "E_CANCEL";
inline constexpr std::string_view E_ERROR = "E_ERROR";
inline constexpr std::string_view E_MAINTENANCE = "E_MAINTENANCE";
inline constexpr std::string_view E_NEED_UPDATE = "E_NEED_UPDATE";
inline constexpr std::string_view E_INVALID_TOKEN = "E_INVALID_TOKEN";
inline constexpr std::string_view E_EXCEPTION = "E_EXCEPTION";
inline constexpr std::string_view E_FACEBOOK = "E_FACEBOOK";
inline constexpr std::string_view E_UNKNOWN_FORMAT = "E_UNKNOWN_FORMAT";

// Returns the level for logging the end of an operation. Cancelling it isn't an error.
inline MessageLevel logLevel(std::string_view result) {
    return result == E_OK || result == E_CANCEL ? MessageLevel::DEBUG : MessageLevel::WARNING;
}

// True if the web service has refused the token of a social account.
inline bool refusesSocialToken(std::string_view result) {
    return result == E_INVALID_TOKEN || result == E_FACEBOOK;
}
} // namespace ResultCode

} // namespace quintfell
