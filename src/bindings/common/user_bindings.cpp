/*
 * Brings player data to the UI through two links. "link/me" pushes the own player as a live value,
 * and "link/user" takes a player from nested links and pushes one property of that player.
 * UILinkUser looks up its word once, when it is built, and keeps the current player in m_user. It
 * requests an update when the nested links yield another player or when the current one signals a
 * change, and answer() then reads m_user again.
 */
#include "bindings/common/common_bindings.h"
#include "bindings/query.h"
#include "game/tournament/tournament_manager.h"
#include "servermodel/users/user_dispatcher.h"

namespace quintfell {

namespace {

// There is no watch here, because the pushed value is the live player object. UILinkUser
// subscribes to the changes of a player it receives this way.
const LinkType<void, Query> UILinkMe{
    .name = "link/me",
    .logName = "UILinkMe",
    .answer = [](Query& q) { q.push(Value::live(q.world().users().me())); },
};

// The result depends on the tournament index as well as on the player, which is why UILinkUser
// watches one more signal for this word.
void pushTournamentPoints(const UserDescription& user, Query& q) {
    q.push(user.currentTournamentPoints(q.world().tournament().lastKnownIndex()));
}

// Serves both the lookup in UILinkUser and the list of words at registration. "isMe" compares
// addresses, so a copy of the own player's data would not count as "me".
const std::vector<UIWord<const UserDescription*, Query>> USER_WORDS{
    {"fullname", [](auto& user, Query& q) { q.push(user.fullName()); }},
    {"avatar", [](auto& user, Query& q) { q.push(user.avatar()); }},
    {"level", [](auto& user, Query& q) { q.push(user.level()); }},
    {"tournamentPoints", [](auto& user, Query& q) { pushTournamentPoints(user, q); }},
    {"isMe", [](auto& user, Query& q) { q.voteWithVariant(&user == &q.world().users().me()); }},
};

// Pushes data about the player that the links in "userLinks" provide. Pushes nothing until the server has sent that
// player's data.
class UILinkUser {
public:
    explicit UILinkUser(Query& q)
        : m_link(q.link()),
          m_run(findWord(USER_WORDS, q.word(), nullptr)),
          m_userChanges([this] { m_link.requestUpdate(); }) {
        // Must be assigned before validateUser() runs below, which reads the player from
        // m_userLinks.
        m_userLinks = UILink::createList(q.keys(), "userLinks", [this] {
            if (validateUser())
                m_link.requestUpdate();
        });
        // This signal concerns one word, so links with other words are spared the updates.
        if (q.word() == "tournamentPoints")
            q.watch(q.world().tournament().lastKnownTournamentChanged());
        // Picks up a player that the nested links already hold. Without it m_user would stay empty
        // until one of them changes.
        validateUser();
    }

    // Without a word the link votes on whether the player's data is there. With a word it pushes
    // the property, or nothing while the data is absent.
    void answer(Query& q) const {
        const bool isAvailable = m_user && m_user->available();
        if (q.word().empty())
            q.vote(isAvailable);
        else if (isAvailable)
            m_run(*m_user, q);
    }

private:
    // Reads the player from the links. Returns true if it is another player than before.
    bool validateUser() {
        // The loop doesn't stop at a match, so the last player wins: for the data [A, text, B] the
        // result is B. Without any player it is nullptr.
        const UIControlState state = UILink::getListState(m_userLinks);
        UserDescription* user = nullptr;
        for (const UIData& data : state.data())
            if (const auto* value = std::get_if<Value>(&data); value && value->live<UserDescription>())
                user = value->live<UserDescription>();
        // The same player keeps the existing subscription and causes no update.
        if (user == m_user.get())
            return false;
        m_user = user;
        // Moves the subscription to the new player; otherwise updates would still follow the
        // former one.
        m_userChanges.safeReconnect(user ? &user->changed() : nullptr);
        return true;
    }

    UILink& m_link; // the owner of this object
    UIWord<const UserDescription*, Query>::Run m_run;
    Ref<UserDescription> m_user;
    UILinks m_userLinks;
    SignalSubscription m_userChanges;
};

} // namespace

void registerUserBindings(TypeFactory& factory) {
    registerTables(factory, UILinkMe,
                   LinkClass<UILinkUser, Query>{"link/user", "UILinkUser", "parameter", wordsOf(USER_WORDS)});
}

} // namespace quintfell
