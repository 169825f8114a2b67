/*
 * Carries out the console commands of a running game. The constructor registers a table of words,
 * and each word leads to a handler that reads its arguments through CommandArguments. Cheats and
 * connection commands leave as events for the network, "act" applies an action directly to the
 * server model, and the rest work on the world or write to the log. The social commands finish
 * later, in a callback that withFreshRecipients() runs when a new list of recipients has come in.
 */
#include "app/tools/gameplay_commands.h"

#include "app/states/overlay_events.h"
#include "app/states/windowed_overlay.h"
#include "app/tools/debug_mocks.h"
#include "core/console/console_events.h"
#include "core/serialization/json.h"
#include "core/text/string_utils.h"
#include "core/text/user_id.h"
#include "environment/environment.h"
#include "environment/social/socials.h"
#include "game/modules/remap_manager.h"
#include "network/network_events.h"
#include "protocol/MsgCheats.pb.h"
#include "protocol/action_choice.h"
#include "protocol/home_numbers.h"
#include "protocol/item_id.h"
#include "protocol/item_type.h"
#include "servermodel/action_args.h"
#include "servermodel/server_model.h"
#include "ui/window/ui_dispatcher.h"
#include "world/view.h"
#include "world/world.h"

#include <algorithm>
#include <regex>
#include <stdexcept>

namespace quintfell {

// Returns the item type that the first argument names, or 0 if it names none.
static std::int32_t namedItemType(CommandArguments args) {
    return args.empty() ? 0 : static_cast<std::int32_t>(HOME_ITEM_TYPE_NAMES.fromStr(args.text(0)));
}

static void sendSpawn(CommandArguments args) {
    // The forms are "type num" and "type subIndex num". Any other number of arguments gives type 0
    // and so ends in the usage line.
    const std::int32_t type = args.size() == 2 || args.size() == 3 ? namedItemType(args) : 0;
    const std::int32_t count = args.integer(args.size() - 1);
    // An unreadable count comes back as 0, so it is refused in the same way as a typed 0.
    if (type == 0 || count == 0)
        return args.usage("typeId [subIndex] num", MessageLevel::ERROR);
    MsgCheats::Spawn message;
    message.set_type_id(
        static_cast<std::uint32_t>(args.size() == 3 ? ItemType::packType(type, args.integer(1)) : type));
    message.set_num(static_cast<std::uint32_t>(count));
    postEvent<EvSendNetworkMessage>(std::move(message));
}

static void sendCheat(CommandArguments args) {
    const std::int32_t type = namedItemType(args);
    if (type == 0)
        return args.usage("typeId [num]", MessageLevel::ERROR);
    MsgCheats::Cheat message;
    message.set_type_id(static_cast<std::uint32_t>(type));
    // Without a second argument the field stays unset, instead of being sent as an explicit 0.
    if (args.size() > 1)
        message.set_num(static_cast<std::uint32_t>(args.integer(1)));
    postEvent<EvSendNetworkMessage>(std::move(message));
}

// The subscription is the last member, so it is made after the members that the handlers use, and
// destroyed before them.
GameplayCommands::GameplayCommands(World& world, ServerModel& model, SendConsoleLog sendConsoleLog)
    : m_world(world),
      m_model(model),
      m_sendConsoleLog(std::move(sendConsoleLog)),
      m_commands(answerConsole(commands())) {}

std::vector<ConsoleWord> GameplayCommands::commands() {
    using Args = CommandArguments;
    // The handlers that capture this object rely on it staying where it is. For "sendlog", the
    // first number is the count of lines from the start of the log, here none, and the argument is
    // the count from the end: "sendlog 50" sends the last 50 lines, and without an argument it is
    // 256.
    return {
        {"reconnect", [](Args) { postEvent<EvReconnectRequested>(); }},
        {"disconnect", [](Args) { postEvent<EvDisconnectRequested>(); }},
        {"spawn", sendSpawn},
        {"cheat", sendCheat},
        {"timefactor", [this](Args args) { timeFactor(args); }},
        {"act", [this](Args args) { act(args); }},
        {"list", [this](Args args) { list(args); }},
        uiDebugCommand([this](bool show) { showDebug(show); }),
        {"userid", [this](Args) { postEvent<EvRewriteConsoleInput>(userIdToString(m_model.userId())); }},
        {"userid16", [this](Args) { postEvent<EvRewriteConsoleInput>(userIdToHex(m_model.userId())); }},
        {"crash", [](Args args) { throw std::runtime_error(args.name()); }},
        {"sendlog", [this](Args args) { m_sendConsoleLog(0, args.count(0, 256)); }},
        {"mock", [this](Args args) { runDebugMock(m_world, args); }},
        {"remap", [this](Args) { m_world.remap().debug_initiateTransaction(); }},
        {"socialRecipients", [this](Args args) { socialRecipients(args); }},
        {"socialRequest", [this](Args args) { socialRequest(args); }},
        {"share", [this](Args args) { share(args); }},
    };
}

void GameplayCommands::showDebug(bool show) {
    // There may be no window manager at the moment. The outlines in the world's view are switched
    // in either case.
    if (UIDispatcher* windows = UIDispatcher::instance())
        windows->showDebug(show);
    m_world.view().showDebug(show);
}

void GameplayCommands::act(CommandArguments args) {
    auto given = StringUtils::parseKeyValuePairs(args.all());
    // A key that wasn't given reads as an empty text, so this catches both a missing "id" and an
    // empty one.
    if (given["id"].empty())
        return args.usage("id= [recv=] [choice=] [arg1=] [arg2=]", MessageLevel::ERROR);
    const std::int32_t id = ItemId::parsePretty(given["id"]);
    if (id == 0)
        return Logger::custom1("failed to parse item id");
    // Has to come before debug_raid() below, which is only wanted for a raid item when the model
    // has a raid.
    if (ItemId::isRaidItem(id) && !m_model.hasRaid())
        return Logger::custom1("know no raid");
    ServerLocation& location = ItemId::isRaidItem(id) ? m_model.debug_raid() : m_model.debug_context();
    location.applyAction({.itemId = id,
                          .choice = ACTION_CHOICE_NAMES.fromStr(given["choice"]),
                          .receiverId = ItemId::parsePretty(given["recv"]),
                          .arg1 = StringUtils::safeParseInt(given["arg1"], 0),
                          .arg2 = StringUtils::safeParseInt(given["arg2"], 0)});
}

void GameplayCommands::list(CommandArguments args) {
    if (args.empty())
        return args.usage("...regexps");
    // All patterns are compiled before anything is listed, so one bad pattern ends the command
    // without a partial list.
    std::vector<std::regex> patterns;
    for (const std::string& pattern : args.all()) {
        try {
            patterns.emplace_back(pattern);
        } catch (const std::regex_error&) {
            return Logger::custom1(concat(args.name(), ": no regular expression: ", pattern));
        }
    }
    for (const auto& [place, location] :
         {std::pair("home", &m_model.debug_context()), std::pair("raid", &m_model.debug_raid())})
        for (const auto& [id, agent] : location->debug_agents()) {
            const std::string report = agent->debug_report();
            // The patterns see only the place and the part of the report before its first colon. A
            // report "door: open" at home gives the name "home::door", so "^home::" lists
            // everything at home and "door" finds doors in both places. A report without a colon
            // is taken whole.
            const std::string name = concat(place, "::", report.substr(0, report.find(':')));
            if (std::ranges::any_of(patterns, [&](const std::regex& each) { return std::regex_search(name, each); }))
                Logger::custom1(report);
        }
}

void GameplayCommands::timeFactor(CommandArguments args) {
    if (args.size() != 1)
        return args.usage("factor");
    MsgCheats::ChangeGameTimeFactor message;
    message.set_id(m_model.userId());
    message.set_factor(static_cast<std::uint32_t>(args.integer(0)));
    postEvent<EvSendNetworkMessage>(std::move(message));
}

void GameplayCommands::share(CommandArguments args) {
    // If the JSON is invalid, json() has already written the error, and nothing is shared. A
    // missing argument still shares, with an empty map.
    if (const std::optional<Value> substitutions = args.json(1))
        m_world.environment().socials().share(args.text(0, "default"), substitutions->map());
}

// Lists the recipients, but not the tokens by which the social network knows them.
void GameplayCommands::socialRecipients(CommandArguments args) {
    withFreshRecipients(args.text(0, SocialRequestType::INVITATION), [](const Recipients& recipients) {
        // The id is optional, so a recipient without one is listed with an empty value instead of
        // being left out.
        for (const RecipientPtr& each : recipients)
            Logger::custom1(writeJson(ValueMap{{"name", each->name},
                                               {"avatar", each->avatar},
                                               {"gameIdHex", each->gameIdHex ? Value(*each->gameIdHex) : Value()},
                                               {"data", each->data}}));
    });
}

void GameplayCommands::socialRequest(CommandArguments args) {
    const auto count = static_cast<std::size_t>(args.count(0));
    if (count == 0)
        return args.usage("recipientsNum [type]");
    const std::string type = args.text(1, SocialRequestType::INVITATION);
    // The type and the count are captured by value, because the callback can run after this method
    // has returned.
    withFreshRecipients(type, [this, type, count](Recipients recipients) {
        if (recipients.empty())
            return Logger::warning("[GameplayOverlay][socialRequest] no recipients");
        // The smaller number is taken because resize() would otherwise fill the list up with null
        // pointers: asked for 10 with 3 recipients, it keeps 3.
        recipients.resize(std::min(count, recipients.size()));
        m_world.environment().socials().requests().send(type, std::move(recipients));
    });
}

// Subscribes to the list of this type, asks for a refresh, and hands the recipients to the
// callback when the list reports a change. The subscription is kept in m_refreshes meanwhile, so
// several requests can wait side by side.
void GameplayCommands::withFreshRecipients(const std::string& type, std::function<void(Recipients)> use) {
    SocialRequestDispatcher& requests = m_world.environment().socials().requests();
    // The empty entry is made first, because the observer needs an iterator to its own
    // subscription. A std::list keeps that iterator valid while other entries come and go.
    const auto refresh = m_refreshes.emplace(m_refreshes.end());
    *refresh = requests.listChanged(type).addObserver([this, &requests, refresh, type, use = std::move(use)] {
        m_refreshes.erase(refresh);
        const Recipients* recipients = requests.findRecipients(type);
        // An unknown list becomes an empty one, so the callbacks don't have to deal with null.
        use(recipients ? *recipients : Recipients());
    });
    // Comes after the observer is in place, so that a change can't be missed.
    requests.debug_refreshRecipients(type);
}

} // namespace quintfell
