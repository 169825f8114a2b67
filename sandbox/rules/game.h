#pragma once

#include "sandbox/rules/players.h"
#include "sandbox/rules/turn.h"

namespace quintfell::rules {

struct League;
struct RuleBook;

// The game as the server plays it: who is in, and each player's turns by the rule book. It knows clients only as
// numbered sessions, so it can be played without any network.
class Game {
public:
    using Rule = std::function<void(Turn&)>;

    // What it needs of the world around it.
    struct Surroundings {
        std::filesystem::path folder;
        std::function<std::int64_t()> clock; // milliseconds since 1970
        Dice dice;
        std::function<std::string(std::uint64_t userId)> avatarOf;
        std::function<void(std::uint64_t session, const google::protobuf::Message&)> send;
        std::function<void(std::uint64_t session)> end; // its player has come in through another
    };

    explicit Game(Surroundings surroundings);
    ~Game();
    Game(const Game&) = delete;
    Game& operator=(const Game&) = delete;

    const Players& players() const { return m_players; }
    const Player& player(std::uint64_t id) const { return m_players.all().at(id); }

    // Makes a player with a home, and answers the id. It is prepared before the home is furnished.
    std::uint64_t addPlayer(const std::function<void(Player&)>& prepare);

    // One turn. What the rule throws is passed on, and nothing has happened then.
    void play(std::uint64_t playerId, const Rule& rule);

    void hear(std::uint64_t session, const google::protobuf::Message& message);

    // Lets happen what is due for those who are in. The others catch up when they come.
    void noticeTime();

    // New players begin as ones who are past the first minutes.
    bool newcomersAreGrown = false;

    Surprises surprises;

private:
    void playAs(Player player, const Rule& rule);
    std::optional<std::uint64_t> whoLogsIn(const google::protobuf::Message& message);
    std::uint64_t registerPlayer(const std::string& login, const std::string& password);
    void logIn(std::uint64_t session, std::uint64_t playerId);
    void act(std::uint64_t playerId, const MsgItems::ApplyAction& action);
    void applyRules(std::uint64_t playerId, const google::protobuf::Message& message);
    MsgClient::UserInfo userInfo(std::uint64_t userId, const League& league) const;
    std::uint64_t playerAt(std::uint64_t session) const;

    Surroundings m_around;
    std::unique_ptr<const RuleBook> m_book;
    Players m_players;
    std::map<std::uint64_t, std::uint64_t> m_sessions; // by player
};

} // namespace quintfell::rules
