#pragma once

#include "sandbox/rules/location.h"

#include <algorithm>
#include <optional>

namespace quintfell::rules {

// Game time is the server's time until a cheat makes it run faster.
struct GameClock {
    std::int64_t systemTime = 0; // when the factor was set
    std::int64_t gameTime = 0;   // at that moment
    std::int32_t factor = 1;

    std::int64_t at(std::int64_t now) const { return gameTime + (now - systemTime) * factor; }
};

// The server's time as one player knows it. It is the computer's, but never runs back: when that clock is put right,
// all waits go on.
struct ServerClock {
    std::int64_t time = 0;  // at the player's last turn
    std::int64_t ahead = 0; // of the computer's clock

    void set(std::int64_t computerTime) {
        time = std::max(time, computerTime + ahead);
        ahead = time - computerTime;
    }
};

// A raid while it lasts.
struct Raid {
    std::uint64_t id = 0;
    std::uint64_t hostId = 0;
    Location place;
    ByName<std::int32_t> loot;   // fish and souls that were won, less those that were spent
    ByName<std::int32_t> extras; // all other goods
    std::int32_t points = 0;
    std::int32_t exp = 0;
    bool hasWonInLastRoom = false;
};

// How thefts and attacks turn out. Tests settle it.
enum class Luck { DICE, WINS, LOSES };

// All that the sandbox knows of one player.
struct Player {
    std::uint64_t id = 0;
    std::string name;
    std::int64_t joinTime = 0;
    std::int64_t lastLogin = 0;
    bool isGrown = false; // began as one who is past the first minutes
    bool mayCheat = true;
    ServerClock serverClock;
    GameClock clock;

    ByName<std::string> keys;     // by which the player is recognised: "device", "social", "login" and so on
    ByName<std::string> receipts; // the product of each purchase that was credited, by its transaction
    ByName<bool> themes;          // those that have moved in
    ByName<std::int32_t> goods;
    ByName<std::int32_t> deeds; // how often each was done and not yet rewarded
    ByName<bool> gifted;        // the friends, by id, who have had a gift and have sent none since
    Location home;

    // These are not saved.
    std::optional<Raid> raid;
    Luck luck = Luck::DICE;

    std::int32_t level() const { return home.the(Type::debug_playerLevel).num1; }
    std::int32_t held(std::string_view goodsName) const;
    bool isBeingTaught() const; // by the intro or a hint

    // As the player's file holds it. Reading throws DataError.
    std::string toJson() const;
    static Player fromJson(std::string_view text);
};

} // namespace quintfell::rules
