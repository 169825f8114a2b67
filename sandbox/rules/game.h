#pragma once

#include "sandbox/rules/players.h"
#include "sandbox/rules/turn.h"

namespace quintfell::rules {

struct League;
struct RuleBook;

// The server's side of the game: knows who is logged in, and plays the players' turns by the rule book. It knows a
// client only by the number of its session, so it can run without a network.
class Game {
public:
    using Rule = std::function<void(Turn&)>;

    // What the game needs from outside.
    struct Surroundings {
        std::filesystem::path folder;
        std::function<std::int64_t()> clock; // returns milliseconds since 1970
        Dice dice;
        std::function<std::string(std::uint64_t userId)> avatarOf;
        std::function<void(std::uint64_t session, const google::protobuf::Message&)> send;
        std::function<void(std::uint64_t session)> end; // called when its player has logged in over another session
    };

    explicit Game(Surroundings surroundings);
    ~Game();
    Game(const Game&) = delete;
    Game& operator=(const Game&) = delete;

    const Players& players() const { return m_players; }
    const Player& player(std::uint64_t id) const { return m_players.all().at(id); }

    // Creates a player with a home and returns the id. The callback can change the player before the home is furnished.
    std::uint64_t addPlayer(const std::function<void(Player&)>& prepare);

    // Plays a turn of the player with this rule. Passes on what the rule throws, and then nothing has changed.
    void play(std::uint64_t playerId, const Rule& rule);

    void hear(std::uint64_t session, const google::protobuf::Message& message);

    // Plays a turn for every logged-in player for whom something is due. The others catch up when they log in. A player
    // whose client is gone still counts as logged in.
    void noticeTime();

    // While true, new players start past the first minutes of the game.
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
    std::map<std::uint64_t, std::uint64_t> m_sessions; // session ids by player id
};

} // namespace quintfell::rules
