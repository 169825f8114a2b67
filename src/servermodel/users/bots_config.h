#pragma once

#include "protocol/messages.h"

#include <cstdint>
#include <span>
#include <string>

namespace quintfell {

class Archive;

// How bots are made up. They stand in for players where the server names too few.
struct BotsConfig {
    static BotsConfig read(const Archive& users);

    // The same seed gives the same bot, with a level near the given one.
    MsgClient::UserInfo generate(std::uint32_t seed, std::int32_t referenceLevel,
                                 std::span<const std::string> avatars) const;

    double levelMin = 0; // factors of the reference level
    double levelMax = 0;
    std::string names; // ids of texts with one on each line
    std::string surnames;
};

} // namespace quintfell
