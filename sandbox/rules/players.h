#pragma once

#include "sandbox/rules/player.h"

#include <filesystem>

namespace quintfell::rules {

// All players, each in a file of its own.
class Players {
public:
    // Loads all players. A file with invalid content is logged and left as it is. Throws std::system_error if the
    // folder or a file can't be read.
    explicit Players(std::filesystem::path folder);

    const std::map<std::uint64_t, Player>& all() const { return m_players; }

    // Returns the id of the player who has this key, or 0.
    std::uint64_t whoHas(std::string_view kind, std::string_view key) const;

    // Returns an id that no player has had yet.
    std::uint64_t newId() { return ++m_lastId; }

    // Saves the player and replaces the one with the same id. Throws std::system_error if the file can't be written,
    // and then nothing has changed.
    void keep(Player player);

private:
    void load(const std::filesystem::path& file);

    std::filesystem::path m_folder;
    std::map<std::uint64_t, Player> m_players;
    std::map<std::uint64_t, std::string> m_saved;
    std::uint64_t m_lastId = 100'000;
};

} // namespace quintfell::rules
