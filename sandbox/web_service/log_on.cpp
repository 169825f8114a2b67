// Finds the player of a device or a social account, and lets an account take over a profile.

#include "core/text/user_id.h"
#include "platform/services/random_token.h"
#include "sandbox/rules/themes/modules/bonus_boxes.h"
#include "sandbox/web_service/avatars.h"
#include "sandbox/web_service/web_methods.h"

namespace quintfell {

// Sets the key by which the player is recognised, and creates three secrets: the tokens for the web service and for the
// game server, and the key for the methods. None can be used in place of another.
static void giveKeys(rules::Player& player, const std::string& kind, const std::string& key) {
    player.keys = {{kind, key}, {"api", randomToken()}, {"login", randomToken()}, {"method", randomToken()}};
}

Value WebMethods::command(std::string_view name, const Value& parameters) {
    const std::string& token = parameters["token"].text();
    if (name == "getClientApi")
        return clientApi(token);
    require(name == "androidDeviceLogin" || name == "facebookTokenLogin");
    const bool isSocial = name == "facebookTokenLogin";
    const std::string& key = isSocial ? token : parameters["device"].text();
    require(!key.empty());
    std::uint64_t playerId = isSocial ? playerOfAccount(key) : m_game.players().whoHas("device", key);
    if (playerId == 0)
        playerId =
            m_game.addPlayer([&](rules::Player& player) { giveKeys(player, isSocial ? "social" : "device", key); });
    return ValueMap{{"clientApiToken", m_game.player(playerId).keys.at("api")}};
}

// Returns the player of a social account, or 0 if it has none. For the account of the "veteran" in numbers.yaml, the
// first call creates a player with a grown home. The stand-in for the social network uses the account's name as its
// token.
std::uint64_t WebMethods::playerOfAccount(const std::string& account) {
    const std::uint64_t known = m_game.players().whoHas("social", account);
    const rules::Numbers veteran = rules::numbers("people.veteran");
    if (known != 0 || account != veteran["account"].text())
        return known;
    return m_game.addPlayer([&](rules::Player& player) {
        giveKeys(player, "social", account);
        player.name = veteran["name"].text();
        player.isGrown = true;
    });
}

Value WebMethods::clientApi(const std::string& token) {
    const std::uint64_t playerId = m_game.players().whoHas("api", token);
    if (playerId == 0)
        throw Failure{"E_INVALID_TOKEN"};
    if (onLogOn)
        onLogOn(playerId);
    const rules::ByName<std::string>& keys = m_game.player(playerId).keys;

    ValueMap user = userRecord(playerId);
    user.set("host", "127.0.0.1");
    user.set("port", m_gamePort);
    user.set("token", keys.at("login"));

    ValueMap api;
    for (const auto& [name, work] : METHODS) {
        if (keys.contains("social") && name.starts_with("remap")) // the player has linked an account already
            continue;
        const ValueMap address{{"url", concat(m_baseUrl, "/api/", name, "?key=", keys.at("method"))}};
        api.set(name, ValueMap{{"method", ValueMap{{"type", "http"}, {"http", address}}}});
    }
    for (const auto& [name, descriptor] : otherDescriptors) {
        if (descriptor.isNone())
            api.remove(name);
        else
            api.set(name, ValueMap{{"method", descriptor}});
    }

    Value::List botAvatars;
    for (std::uint64_t number = 0; number < Avatars::COUNT; ++number)
        botAvatars.emplace_back(avatarOf(number));
    const std::string client = m_baseUrl.substr(m_baseUrl.find("//")) + "/client/quintfell";
    return ValueMap{{"user", user}, {"api", api}, {"env", ValueMap{{"swfUrl", client}, {"botAvatars", botAvatars}}}};
}

ValueMap WebMethods::userRecord(std::uint64_t playerId) const {
    const rules::Player& player = m_game.player(playerId);
    const ValueMap additional{
        {"level", player.level()}, {"fish", player.held("fish")}, {"coins", player.held("coins")}};
    return {{"idHex", userIdToHex(playerId)},
            {"profile", ValueMap{{"name", player.name}, {"avatar", avatarOf(playerId)}, {"additional", additional}}}};
}

// Lists the caller's own profile first.
Value WebMethods::createRemap(std::uint64_t playerId, const Value& parameters) {
    Remap remap{randomToken(), parameters["facebookToken"].text(), {playerId}};
    require(!remap.account.empty());
    if (const std::uint64_t other = playerOfAccount(remap.account); other != 0 && other != playerId)
        remap.profiles.push_back(other);
    Value::List profiles;
    for (const std::uint64_t id : remap.profiles)
        profiles.emplace_back(userRecord(id));
    m_remaps[playerId] = remap;
    return ValueMap{{"transactionId", remap.id}, {"profiles", profiles}};
}

Value WebMethods::completeRemap(std::uint64_t playerId, const Value& parameters) {
    const auto found = m_remaps.find(playerId);
    require(found != m_remaps.end() && found->second.id == parameters["transactionId"].text());
    const Remap remap = found->second;
    const Value& selected = parameters["selected"];
    require(selected.isNumber() && selected.number() >= 0 && selected.number() < double(remap.profiles.size()));
    m_remaps.erase(found);
    if (const std::uint64_t former = m_game.players().whoHas("social", remap.account))
        m_game.play(former, [](rules::Turn& turn) { turn.player.keys.erase("social"); });
    m_game.play(remap.profiles[static_cast<std::size_t>(selected.number())], [&](rules::Turn& turn) {
        turn.player.keys["social"] = remap.account;
        rules::thankForLinking(turn);
    });
    return ValueMap();
}

} // namespace quintfell
