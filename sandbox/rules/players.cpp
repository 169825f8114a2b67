/*
 * Holds all players in memory and mirrors each one in a JSON file named after its id. The folder
 * is read once, in the constructor; from then on lookups use the map, and keep writes a file when
 * the player's text has changed.
 */
#include "sandbox/rules/players.h"

#include "core/serialization/byte_reader.h"
#include "core/serialization/read_file.h"
#include "core/serialization/replace_file.h"
#include "core/text/bytes.h"
#include "core/text/string_utils.h"

namespace quintfell::rules {

Players::Players(std::filesystem::path folder) : m_folder(std::move(folder)) {
    std::filesystem::create_directories(m_folder);
    for (const auto& entry : std::filesystem::directory_iterator(m_folder))
        if (entry.path().extension() == ".json")
            load(entry.path());
}

void Players::load(const std::filesystem::path& file) {
    // Comes before the content is read, so that a file that is left out still reserves its number:
    // after a broken 100007.json, newId gives at least 100008.
    m_lastId = std::max<std::uint64_t>(m_lastId, std::max(0, StringUtils::safeParseInt(file.stem().string(), 0)));
    try {
        const Player player = Player::fromJson(textOf(readFile(file)));
        m_players[player.id] = player;
    } catch (const DataError& error) {
        Logger::warning(concat("[Players][load] ", file.string(), " is left out: ", error.what()));
    }
}

std::uint64_t Players::whoHas(std::string_view kind, std::string_view key) const {
    for (const auto& [id, player] : m_players)
        if (const auto found = player.keys.find(kind); found != player.keys.end() && found->second == key)
            return id;
    return 0;
}

void Players::keep(Player player) {
    const std::uint64_t id = player.id;
    // m_saved isn't filled by load, so the first keep after a start writes the file.
    if (std::string text = player.toJson(); text != m_saved[id]) {
        replaceFile(m_folder / concat(id, ".json"), text);
        m_saved[id] = std::move(text);
    }
    m_players[id] = std::move(player);
}

} // namespace quintfell::rules
