#pragma once

#include "protocol/messages.h"

#include <cstdint>
#include <span>
#include <string>

namespace quintfell {

class Archive;

// The settings for bots, which are made-up players for places where the server names too few.
struct BotsConfig {
    static BotsConfig read(const Archive& users);

    // Makes a bot with a level near the given one. The same seed always gives the same bot.
    MsgClient::UserInfo generate(std::uint32_t seed, std::int32_t referenceLevel,
                                 std::span<const std::string> avatars) const;

    double levelMin = 0; // this and the next value are factors of the reference level
    double levelMax = 0;
    std::string names; // the ids of texts that contain one name on each line
    std::string surnames;
};

} // namespace quintfell
