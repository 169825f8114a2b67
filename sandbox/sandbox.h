#pragma once

#include "network/connection_settings.h"
#include "sandbox/game_server/server_host.h"
#include "sandbox/web_service/web_service.h"

namespace quintfell {

// All servers that the client talks to: the web service and the game server, with the rules of the sample game. They
// run on the device loop, in their own program or within a test.
class Sandbox {
public:
    struct Setup {
        std::filesystem::path folder; // for keys and players; the next sandbox continues with them
        std::int32_t port = 0;        // 0 chooses a free port
        std::int32_t webPort = 0;
        std::function<std::int64_t()> clock;    // in milliseconds since 1970; by default the system's clock
        rules::Dice dice;                       // by default fair dice
        std::optional<ServerIdentity> identity; // by default the one that is kept in the folder
        std::filesystem::path clientFolder;     // holds the files of the expansion
        rules::Surprises surprises;
    };

    // Throws std::system_error if a port is taken or the folder can't be used.
    explicit Sandbox(Setup setup);

    // Returns how a client reaches the game server. All ports are those of this sandbox.
    ConnectionSettings connectionSettings() const;

    // Plays the turns that are due, and serves the device loop until nothing is ready. Without this call, timers only
    // run out when a message or a web request of the player causes a turn. Returns true if anything was received or
    // sent since the last call, so that a test can give the client a frame and call this again until all is quiet.
    bool catchUp();

    // Returns the player who logged on last.
    const rules::Player& player() const { return game.player(m_playerId); }

    // Plays a turn of that player with this rule. If nobody has logged on yet, the rule waits for the first player who
    // does.
    void arrange(rules::Game::Rule rule);

    // If set, it receives the game's messages in place of the client, and decides which ones to pass on.
    std::function<void(const google::protobuf::Message&, GameSession&)> goBetween;

    // Runs the game's work for messages and due turns. A test can replace it to measure that work apart from the
    // client's.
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
    Subscription m_pauseOfTime; // noticeTime() does nothing while this runs
};

} // namespace quintfell
