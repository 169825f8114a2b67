#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// How a log-on ended, and what the error screen shows.
enum class StatusCode : std::int32_t {
    E_OK,
    E_ERROR,
    E_MAINTENANCE,
    E_NEED_UPDATE, // the client is too old
    E_INVALID_TOKEN,
    E_LOGON_ERROR, // the log-on's reply was incomplete, or the game server refused the player
    E_EXCEPTION,   // a fatal error of the client
    E_FACEBOOK,    // the log-in at the social network failed
};

// "E_MAINTENANCE"; none for a code without a name.
std::optional<std::string> findName(StatusCode code);

// The same, and "E_9" for a code without a name.
std::string getName(StatusCode code);

} // namespace quintfell
