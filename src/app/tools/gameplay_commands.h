#pragma once

#include "app/tools/command_arguments.h"
#include "core/events/subscription.h"
#include "environment/social/social_request_recipient.h"

#include <functional>
#include <list>
#include <string>
#include <vector>

namespace quintfell {

class ServerModel;
class World;
struct ConsoleWord;

// The console commands that work while a player is logged in. They control the connection, send cheats and single item
// actions, and start things in the world without its windows. The server decides whether a cheat is allowed.
class GameplayCommands {
public:
    using SendConsoleLog = std::function<void(int firstLines, int lastLines)>;

    // The world and the model must outlive this object.
    GameplayCommands(World& world, ServerModel& model, SendConsoleLog sendConsoleLog);

private:
    std::vector<ConsoleWord> commands();

    void showDebug(bool show);
    void act(CommandArguments args);
    void list(CommandArguments args);
    void timeFactor(CommandArguments args);
    void share(CommandArguments args);
    void socialRecipients(CommandArguments args);
    void socialRequest(CommandArguments args);

    // Requests the recipients from the web service again, and calls back once.
    void withFreshRecipients(const std::string& type, std::function<void(Recipients)> use);

    World& m_world;
    ServerModel& m_model;
    SendConsoleLog m_sendConsoleLog;
    std::list<Subscription> m_refreshes;
    Subscription m_commands;
};

} // namespace quintfell
