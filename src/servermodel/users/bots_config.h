#pragma once

#include "protocol/messages.h"

#include <cstdint>
#include <span>
#include <string>

namespace quintfell {

class Archive;

// The settings for bots: made-up players, which are used where the server names too few real ones.
struct BotsConfig {
    static BotsConfig read(const Archive& users);

    // Makes a bot with a level near the given one. The same arguments always give the same bot.
    MsgClient::UserInfo generate(std::uint32_t seed, std::int32_t referenceLevel,
                                 std::span<const std::string> avatars) const;

    double levelMin = 0; // this and the next value are factors of the reference level
    double levelMax = 0;
    std::string names; // this and the next value are ids of texts with one name on each line
    std::string surnames;
};

} // namespace quintfell
