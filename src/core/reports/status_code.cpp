/*
 * Turns status codes into names through a table whose order must match the enum.
 */
#include "core/reports/status_code.h"

#include "core/text/concat.h"

#include <array>

namespace quintfell {

std::optional<std::string> findName(StatusCode code) {
    constexpr std::array NAMES{"E_OK",          "E_ERROR",     "E_MAINTENANCE", "E_NEED_UPDATE", "E_INVALID_TOKEN",
                               "E_LOGON_ERROR", "E_EXCEPTION", "E_FACEBOOK"};
    // A negative code becomes a huge index, so the one comparison refuses it as well as codes from
    // 8 up.
    const auto index = static_cast<std::size_t>(code);
    return index < NAMES.size() ? std::optional(NAMES[index]) : std::nullopt;
}

std::string getName(StatusCode code) {
    return findName(code).value_or(concat("E_", static_cast<std::int32_t>(code)));
}

} // namespace quintfell
