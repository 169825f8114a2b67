#pragma once

#include "network/connection_settings.h"
#include "sandbox/game_server/server_host.h"
#include "sandbox/web_service/web_service.h"

namespace quintfell {

// All that the client talks to: the web service and the game server, with the rules of the sample game behind them.
// It runs on the device loop, in a program of its own or in the middle of a test.
class Sandbox {
public:
    struct Setup {
        std::filesystem::path folder; // of its keys and players; a second sandbox goes on where the first has ended
        std::int32_t port = 0;        // 0 is any free one
        std::int32_t webPort = 0;
        std::function<std::int64_t()> clock;    // milliseconds since 1970; the system's unless given
        rules::Dice dice;                       // fair ones unless given
        std::optional<ServerIdentity> identity; // kept in the folder unless given
        std::filesystem::path clientFolder;     // what the expansion holds
        rules::Surprises surprises;
    };

    // Throws std::system_error when a port or the folder can't be had.
    explicit Sandbox(Setup setup);

    // How a client reaches the game server. Every port in it is the sandbox's.
    ConnectionSettings connectionSettings() const;

    // Time is noticed with every message, and otherwise only here: ends the waits that are over, and serves the device
    // loop until nothing is ready. Answers whether anything was heard or said since the last call, so that a test can
    // give the client a frame and ask again until all is quiet.
    bool catchUp();

    // The player who logged on last.
    const rules::Player& player() const { return game.player(m_playerId); }

    // Changes that player, and tells the client. Before anybody has logged on, it waits for the first who does.
    void arrange(rules::Game::Rule rule);

    // When there is one, it gets the game's messages in place of the client, and passes on what it likes.
    std::function<void(const google::protobuf::Message&, GameSession&)> goBetween;

    // All work of the game's rules goes through it, so that a test can tell the server's time from the client's.
    std::function<void(const std::function<void()>&)> serve = [](const auto& work) { work(); };

    const ServerIdentity identity;
    ServerHost host;
    rules::Game game;
    WebService web;

private:
    void hear(GameSession& session, const MessagePtr& message);
    void say(std::uint64_t session, const google::protobuf::Message& message);
    void greet(std::uint64_t playerId);
    void noticeTime();

    std::uint64_t m_playerId = 0;
    std::vector<rules::Game::Rule> m_arrangements;
    bool m_wasBusy = false;
    std::size_t m_callsSeen = 0;
    Subscription m_pauseOfTime; // time isn't noticed while this runs
};

} // namespace quintfell
