#pragma once

#include <string_view>

namespace quintfell {

// How a call of the web service, a purchase or a social dialog ended. The service may answer any other text too.
namespace ResultCode {
inline constexpr std::string_view E_OK = "E_OK";
inline constexpr std::string_view E_CANCEL = "E_CANCEL";
inline constexpr std::string_view E_ERROR = "E_ERROR";
inline constexpr std::string_view E_MAINTENANCE = "E_MAINTENANCE";
inline constexpr std::string_view E_NEED_UPDATE = "E_NEED_UPDATE";
inline constexpr std::string_view E_INVALID_TOKEN = "E_INVALID_TOKEN";
} // namespace ResultCode

} // namespace quintfell
