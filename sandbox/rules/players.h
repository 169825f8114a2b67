#pragma once

#include "sandbox/rules/player.h"

#include <filesystem>

namespace quintfell::rules {

// All players, each in a file of its own.
class Players {
public:
    // A file that can't be read is named in the log and left alone.
    explicit Players(std::filesystem::path folder);

    const std::map<std::uint64_t, Player>& all() const { return m_players; }

    // The id of the player who has this key; 0 for nobody.
    std::uint64_t whoHas(std::string_view kind, std::string_view key) const;

    // One that nobody has had yet.
    std::uint64_t newId() { return ++m_lastId; }

    // Takes the place of the player with the same id. Throws std::system_error when the file can't be replaced, and
    // then all stays as it was.
    void keep(Player player);

private:
    void load(const std::filesystem::path& file);

    std::filesystem::path m_folder;
    std::map<std::uint64_t, Player> m_players;
    std::map<std::uint64_t, std::string> m_saved;
    std::uint64_t m_lastId = 100'000;
};

} // namespace quintfell::rules
