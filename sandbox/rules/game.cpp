/*
 * Turns a client's messages and the passing of time into turns of a player. hear sorts the
 * messages, and whatever changes a player ends in playAs. There the home first catches up with the
 * time, then the rule runs, the news are collected, the player is kept and the outbox goes to the
 * player's session. If m_sessions has no session for the player, the turn still counts but its
 * messages are dropped.
 */
#include "sandbox/rules/game.h"

#include "core/text/base64.h"
#include "core/text/bytes.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgNetwork.pb.h"
#include "protocol/message_coding.h"
#include "sandbox/rules/neighbours.h"
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/tournament/league.h"

#include <openssl/evp.h>

#include <algorithm>

namespace quintfell::rules {

namespace {

// The login serves as the salt, so the digest depends on both and a single look-up by it can find
// the player. The players' keys hold this value: another hash, length or number of rounds would
// lock out everybody who registered before.
std::string digestOf(const std::string& login, const std::string& password) {
    std::array<std::uint8_t, 32> digest{};
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()), bytesOf(login).data(),
                      static_cast<int>(login.size()), 10'000, EVP_sha256(), digest.size(), digest.data());
    return byteArrayToBase64(digest);
}

// True if one of the player's timers has run out, or if the computer's clock was put back.
bool isTurnDue(const Player& player, std::int64_t computerTime) {
    const std::int64_t systemTime = computerTime + player.serverClock.ahead;
    if (systemTime < player.serverClock.time)
        return true;
    // Timers end in game time, so the system time has to go through the player's clock first.
    return std::ranges::any_of(player.home.items, [&](const auto& entry) {
        return entry.second.timer && entry.second.timer->end <= player.clock.at(systemTime);
    });
}

void sendHome(Turn& turn, const RuleBook& book) {
    MsgClient::LoginReply reply;
    reply.set_id(turn.player.id);
    turn.send(reply);

    MsgClient::PeerPermissions permissions;
    permissions.set_cheats(turn.player.mayCheat);
    turn.send(permissions);
    turn.send(book.config);

    MsgItemsDesc::ClientItemDescriptorList descriptors = book.descriptors;
    descriptors.set_who(turn.player.id);
    turn.send(std::move(descriptors));

    // tellAll also records these items as told, so the end of the turn sends only what changes
    // afterwards.
    MsgItems::Initial initial;
    turn.address(*initial.mutable_items(), turn.player.id);
    turn.home.tellAll(*initial.mutable_items());
    turn.send(std::move(initial));
}

} // namespace

// m_players needs the folder from m_around, so m_around has to stay declared before it.
Game::Game(Surroundings surroundings)
    : m_around(std::move(surroundings)), m_book(std::make_unique<RuleBook>()), m_players(m_around.folder) {}

// Defined here because the header only declares RuleBook, and unique_ptr needs the whole type to
// delete it.
Game::~Game() = default;

std::uint64_t Game::addPlayer(const std::function<void(Player&)>& prepare) {
    const std::uint64_t id = m_players.newId();
    const Numbers names = numbers("people.playerNames");
    // Names are handed out in turn: with 5 names and 7 players so far, the next player gets the
    // name at index 2.
    Player player{.id = id,
                  .name = names.at(static_cast<std::int64_t>(m_players.all().size()) % names.size()).text(),
                  .joinTime = m_around.clock(),
                  .isGrown = newcomersAreGrown};
    prepare(player);
    // Even with an empty rule this is a whole turn, in which the rule book catches up and
    // refreshes the new home before the player is kept.
    playAs(std::move(player), [](Turn&) {});
    return id;
}

void Game::play(std::uint64_t playerId, const Rule& rule) {
    playAs(player(playerId), rule);
}

// Plays the turn on a copy, which replaces the player only if nothing was thrown.
void Game::playAs(Player player, const Rule& rule) {
    player.serverClock.set(m_around.clock());
    const std::int64_t systemTime = player.serverClock.time;
    Turn turn{player, player.home, m_around.dice, systemTime, player.clock.at(systemTime), surprises};
    turn.tellHome = [&] {
        m_book->refreshAll(turn);
        MsgItems::ItemList list;
        turn.address(list, player.id);
        if (turn.home.tellNews(list))
            turn.send(std::move(list));
    };
    // Level and league are read before catchUp, so that changes which come from time alone are
    // noticed too. A player without themes counts as level 0 and isn't asked for a level.
    const std::int32_t level = player.themes.empty() ? 0 : player.level();
    const League leagueBefore = leagueOf(player);
    m_book->catchUp(turn);
    rule(turn);
    turn.tellHome();

    // Whatever is needed from the player has to be read before the move. userInfo has to wait
    // until after it, because it looks the player up in m_players and would otherwise report the
    // old level.
    const std::uint64_t id = player.id;
    const bool hasNewLevel = player.level() != level;
    const League league = leagueOf(player);
    m_players.keep(std::move(player));
    if (hasNewLevel || league.score != leagueBefore.score)
        turn.send(userInfo(id, league));
    if (league.index != leagueBefore.index || league.round != leagueBefore.round)
        for (const Neighbour& neighbour : neighbours())
            turn.send(userInfo(neighbour.id, league));
    if (const auto session = m_sessions.find(id); session != m_sessions.end())
        for (const MessagePtr& message : turn.outbox)
            m_around.send(session->second, *message);
}

void Game::noticeTime() {
    const std::int64_t now = m_around.clock();
    // Rules played here must not log anyone in or out, because the loop runs over m_sessions.
    for (const auto& [id, session] : m_sessions)
        if (isTurnDue(player(id), now))
            play(id, [](Turn&) {});
}

void Game::hear(std::uint64_t session, const google::protobuf::Message& message) {
    if (const auto* ping = dynamic_cast<const MsgNetwork::PeerPing*>(&message)) {
        MsgNetwork::PeerPong pong;
        pong.set_idx(ping->idx());
        return m_around.send(session, pong);
    }
    // An empty result means that this is no log-in, while 0 is a refused one and still goes to
    // logIn, which answers it.
    if (const std::optional<std::uint64_t> id = whoLogsIn(message))
        return logIn(session, *id);
    const std::uint64_t playerId = playerAt(session);
    if (playerId == 0)
        return Logger::warning(concat("[Game][hear] ", messageClassName(message), " before a log-in"));
    if (const auto* request = dynamic_cast<const MsgClient::RequestUserInfo*>(&message))
        return m_around.send(session, userInfo(request->whom(), leagueOf(player(playerId))));
    const auto* action = dynamic_cast<const Action*>(&message);
    if (action && action->who() == playerId)
        return act(playerId, *action);
    applyRules(playerId, message);
}

// Returns the id of the player who logs in with this message, or 0 if the log-in is refused. Returns nothing if the
// message is no log-in.
std::optional<std::uint64_t> Game::whoLogsIn(const google::protobuf::Message& message) {
    if (const auto* login = dynamic_cast<const MsgClient::LoginByToken*>(&message))
        return m_players.whoHas("login", login->token());
    if (const auto* login = dynamic_cast<const MsgClient::Login*>(&message))
        return m_players.whoHas("password", digestOf(login->login(), login->pass()));
    if (const auto* login = dynamic_cast<const MsgClient::Register*>(&message))
        return registerPlayer(login->login(), login->pass());
    return std::nullopt;
}

std::uint64_t Game::registerPlayer(const std::string& login, const std::string& password) {
    if (login.empty() || m_players.whoHas("name", login) != 0)
        return 0;
    return addPlayer([&](Player& player) {
        player.name = login;
        player.keys = {{"name", login}, {"password", digestOf(login, password)}};
    });
}

void Game::logIn(std::uint64_t session, std::uint64_t playerId) {
    // Frees the session first, even if the log-in is refused. Otherwise a client that logs in
    // again as the same player would be taken for the earlier session below and be ended. If
    // nobody is logged in here, this erases 0, which is never a key.
    m_sessions.erase(playerAt(session));
    if (playerId == 0)
        return m_around.send(session, MsgClient::LoginReply());
    if (const auto earlier = m_sessions.extract(playerId))
        m_around.end(earlier.mapped());
    // Has to be set before the turn, or playAs would find no session to send the home to.
    m_sessions[playerId] = session;
    play(playerId, [&](Turn& turn) {
        turn.player.lastLogin = turn.systemTime;
        turn.outbox.clear(); // changes from before the log-in, which the whole home includes
        sendHome(turn, *m_book);
        for (const Rule& rule : m_book->logIn)
            rule(turn);
    });
}

// Sends the item back even after a refusal, because the client blocks the item until then.
void Game::act(std::uint64_t playerId, const Action& action) {
    const auto itemId = static_cast<std::int32_t>(action.item());
    try {
        play(playerId, [&](Turn& turn) {
            const auto item = turn.home.items.find(itemId);
            require(item != turn.home.items.end());
            const auto rule = m_book->actions.find({item->second.type, static_cast<ActionChoice>(action.choice())});
            require(rule != m_book->actions.end());
            // Comes before the rule, which may remove the item; tellNews then reports the deletion
            // instead.
            turn.home.repeat(itemId);
            rule->second(turn, item->second, action);
        });
    } catch (const Refusal& refusal) {
        // The refused turn's copy is gone, along with its repeat and its messages, so a second
        // turn has to repeat the item and carry the reason.
        play(playerId, [&](Turn& turn) {
            turn.home.repeat(itemId);
            if (refusal.reason)
                turn.home.notify(*refusal.reason);
        });
    }
}

// All rules for the message share one turn, so if one refuses, the changes of those before it are
// dropped too. Unlike in act, the client isn't told of the refusal. Other exceptions pass on to
// the caller.
void Game::applyRules(std::uint64_t playerId, const google::protobuf::Message& message) {
    const auto rules = m_book->messages.equal_range(message.GetDescriptor());
    if (rules.first == rules.second)
        return Logger::warning(concat("[Game][hear] nobody answers ", messageClassName(message)));
    try {
        play(playerId, [&](Turn& turn) {
            for (auto rule = rules.first; rule != rules.second; ++rule)
                rule->second(turn, message);
        });
    } catch (const Refusal&) {
        Logger::info(concat("[Game][hear] refused ", messageClassName(message), ' ', messageToJson(message)));
    }
}

// Also describes unknown users, since the client never asks twice. The league is that of the player who asks.
MsgClient::UserInfo Game::userInfo(std::uint64_t userId, const League& league) const {
    // Stays like this for an unknown user: 42 becomes "Traveller 42" at level 1, without a join
    // time or last log-in.
    Neighbour person{.name = concat("Traveller ", userId)};
    MsgClient::UserInfo info;
    if (const auto found = m_players.all().find(userId); found != m_players.all().end()) {
        person = {.name = found->second.name, .level = found->second.level()};
        info.set_join_time(found->second.joinTime);
        info.set_last_login(found->second.lastLogin);
    } else if (const auto known = std::ranges::find(neighbours(), userId, &Neighbour::id);
               known != neighbours().end()) {
        person = *known;
        info.set_last_login(m_around.clock());
    }
    info.set_user_id(userId);
    info.set_name(person.name);
    info.set_avatar(m_around.avatarOf(userId));
    const auto add = [&](const char* id, std::int32_t num) {
        MsgShared::Variant& value = *info.add_additional();
        value.set_id(id);
        value.add_num(num);
    };
    add("level", person.level);
    add("tournamentIndex", league.index);
    add("tournamentPoints", league.scoreOf(userId));
    return info;
}

// Searches all sessions, since the map leads from player to session. Returns 0 if nobody is logged
// in there.
std::uint64_t Game::playerAt(std::uint64_t session) const {
    for (const auto& [playerId, itsSession] : m_sessions)
        if (itsSession == session)
            return playerId;
    return 0;
}

} // namespace quintfell::rules
