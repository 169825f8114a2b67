#pragma once

#include "sandbox/rules/location.h"

#include <algorithm>
#include <optional>

namespace quintfell::rules {

// Converts the server's time into game time. The two are equal until a cheat makes the game time run faster.
struct GameClock {
    std::int64_t systemTime = 0; // the server's time when the factor was set
    std::int64_t gameTime = 0;   // the game time when the factor was set
    std::int32_t factor = 1;

    std::int64_t at(std::int64_t now) const { return gameTime + (now - systemTime) * factor; }
};

// The server's time for one player. It follows the computer's clock, but never runs back: when that clock is put back,
// all timers go on.
struct ServerClock {
    std::int64_t time = 0;  // at the player's last turn
    std::int64_t ahead = 0; // how far it is ahead of the computer's clock

    void set(std::int64_t computerTime) {
        time = std::max(time, computerTime + ahead);
        ahead = time - computerTime;
    }
};

// The state of a running raid.
struct Raid {
    std::uint64_t id = 0;
    std::uint64_t hostId = 0;
    Location place;
    ByName<std::int32_t> loot;   // fish and souls won, less those spent; also the cats hurt, as a negative number
    ByName<std::int32_t> extras; // all other goods that were won
    std::int32_t points = 0;
    std::int32_t exp = 0;
    bool hasWonInLastRoom = false;
};

// Decides how thefts and attacks end. Only tests choose anything but DICE.
enum class Luck { DICE, WINS, LOSES };

// Everything that the sandbox knows about one player.
struct Player {
    std::uint64_t id = 0;
    std::string name;
    std::int64_t joinTime = 0;
    std::int64_t lastLogin = 0;
    bool isGrown = false; // began past the first minutes of the game
    bool mayCheat = true;
    ServerClock serverClock;
    GameClock clock;

    ByName<std::string> keys;     // what identifies the player, by kind: "device", "social", "login" and so on
    ByName<std::string> receipts; // the product of each credited purchase, by the transaction's id
    ByName<bool> themes;          // the names of the "moveIn" rules that were applied
    ByName<std::int32_t> goods;
    ByName<std::int32_t> deeds; // how often each deed was done, less those that a quest has rewarded
    ByName<bool> gifted;        // the ids of friends who got a gift and haven't sent one since
    Location home;
    std::optional<Raid> raid;

    Luck luck = Luck::DICE; // isn't saved

    std::int32_t level() const { return home.the(Type::debug_playerLevel).num1; }
    std::int32_t held(std::string_view goodsName) const;
    bool isBeingTaught() const; // true during the intro and the lessons after it

    // Both functions use the format of the player's file. Reading throws DataError.
    std::string toJson() const;
    static Player fromJson(std::string_view text);
};

} // namespace quintfell::rules
