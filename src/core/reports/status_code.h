#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// The result of a log-on, which also decides what the error screen shows.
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

// Returns a name such as "E_MAINTENANCE", or nothing for an unknown code.
std::optional<std::string> findName(StatusCode code);

// Like findName(), but returns a text such as "E_9" for an unknown code.
std::string getName(StatusCode code);

} // namespace quintfell
