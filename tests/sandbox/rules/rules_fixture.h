/*
 * Runs the game's rules in memory with a clock, dice and folder that the test controls, and
 * rebuilds from the sent messages what a client would know. say() and wait() first forget the
 * previous answers, then hand a message or the new time to the game, which answers through hear().
 * hear() keeps a copy of each message and passes item lists to apply(), which updates items and
 * notices. Tests compare these copies on the client's side, or change the server directly with
 * arrange().
 */
#pragma once

#include "protocol/MsgClient.pb.h"
#include "sandbox/rules/game.h"
#include "sandbox/rules/rule_book.h"
#include "servermodel/config/gamec.h"
#include "servermodel/item_descriptor.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace quintfell::rules {

// The game server's rules without a network, and a client that only knows what it was sent.
class RulesTest : public testing::Test {
protected:
    using Notices = std::vector<HomeNotificationType>;
    using enum ActionChoice;
    using enum HomeItemType;
    using enum HomeNotificationType;

    struct Arguments {
        std::int32_t arg1 = 0;
        std::int32_t arg2 = 0;
        std::int32_t receiver = 0;
    };

    RulesTest() {
        startServer();
        comeAsNewPlayer();
    }

    // Also serves as a restart: emplace() destroys the old game before making one on the same
    // folder, so what the new one knows of the old must come from there. The clock and the dice
    // are read through the fixture at each call, so a test can change them while the game runs.
    void startServer() {
        game.emplace(Game::Surroundings{
            .folder = folder.path(),
            .clock = [this] { return now - putBackBy; },
            .dice = [this](std::int32_t sides) { return dice(sides); },
            .avatarOf = [](std::uint64_t userId) { return concat("face of ", userId); },
            .send = [this](std::uint64_t, const google::protobuf::Message& message) { hear(message); },
            .end = [this](std::uint64_t ended) { endedSessions.push_back(ended); }});
    }

    // The login key is the player's id as text, which is the token that logIn() sends.
    void comeAsNewPlayer() {
        playerId = game->addPlayer([](Player& player) { player.keys["login"] = concat(player.id); });
        logIn();
    }

    void logIn() {
        ++session;
        MsgClient::LoginByToken login;
        login.set_token(concat(playerId));
        say(login);
    }

    // Sends a message of the client. This forgets the messages that the client has received before, and so does wait().
    void say(const google::protobuf::Message& message) {
        forgetHeard();
        game->hear(session, message);
    }

    // Time passes in one leap, and the game is told of it just once.
    void wait(std::int64_t seconds) {
        forgetHeard();
        now += seconds * 1000;
        game->noticeTime();
    }

    // Messages caused by the rule are added to those already heard, since nothing is forgotten
    // here.
    void arrange(const Game::Rule& rule) { game->play(playerId, rule); }

    // Sends an action and returns the notifications of the answer. The answer must contain the item, unless it is gone.
    Notices act(std::int32_t itemId, ActionChoice choice, Arguments arguments) {
        Action action;
        action.set_who(playerId);
        action.set_item(itemId);
        action.set_choice(static_cast<std::uint32_t>(choice));
        action.set_arg1(arguments.arg1);
        action.set_arg2(arguments.arg2);
        action.set_receiver(arguments.receiver);
        say(action);
        EXPECT_TRUE(!items.contains(itemId) || m_mentioned.contains(itemId));
        return noticed();
    }

    Notices act(Type type, ActionChoice choice, Arguments arguments) { return act(the(type).id(), choice, arguments); }
    Notices act(Type type, ActionChoice choice) { return act(type, choice, {}); }

    Notices noticed() const {
        Notices types;
        for (const MsgItems::ItemNotify& notice : notices)
            types.push_back(static_cast<HomeNotificationType>(notice.notification_type()));
        return types;
    }

    // The map is sorted, so the ids come in ascending order and the() picks the lowest.
    std::vector<std::int32_t> idsOf(Type type) const {
        std::vector<std::int32_t> ids;
        for (const auto& [id, item] : items)
            if (item.type() == static_cast<std::int32_t>(type))
                ids.push_back(id);
        return ids;
    }

    const MsgItems::Item& the(Type type) const { return items.at(idsOf(type).at(0)); }
    const MsgItems::Item& cat(std::size_t index) const { return items.at(idsOf(debug_cat).at(index)); }
    std::int32_t shown(Type counter) const { return the(counter).num1(); }

    template <class Entries>
    static auto named(const Entries& entries, std::string_view name) {
        // A missing name gives nullopt, which stays distinct from a value of 0.
        const auto found = std::ranges::find(entries, name, &Entries::value_type::id);
        return found != entries.end() ? std::optional(found->value()) : std::nullopt;
    }

    // Returns the time until the item's timer ends, if it has one.
    std::optional<std::int64_t> secondsLeft(const MsgItems::Item& item) const {
        const auto end = named(item.long_(), "timeTo");
        // Times are in milliseconds, and the division drops the rest: 1999 ms left count as 1
        // second.
        return end ? std::optional((static_cast<std::int64_t>(*end) - now) / 1000) : std::nullopt;
    }

    // Returns a flag from the descriptor of the item, for its current state.
    bool is(Type type, std::string_view flag) const {
        return descriptors.at(the(type).type()).chooseBool(flag, {the(type).state(), 0});
    }

    // Returns all items that the client knows as a text, for comparing.
    std::string home() const {
        std::string text;
        for (const auto& [id, item] : items)
            text += item.ShortDebugString() + '\n';
        return text;
    }

    // Returns the oldest match, or null. The pointer must not be used after the next say() or
    // wait().
    template <class Message>
    const Message* heardOne() const {
        for (const MessagePtr& message : heard)
            if (const auto* found = dynamic_cast<const Message*>(message.get()))
                return found;
        return nullptr;
    }

    // Declared before the game, so that it outlives it.
    TemporaryFolder folder;
    std::int64_t now = 1'800'000'000'000;
    std::int64_t putBackBy = 0; // by how much the computer's clock was put back during the test
    // Gives the highest roll unless a test replaces it, such as 9999 for 10,000 sides.
    Dice dice = [](std::int32_t sides) { return sides - 1; };
    std::optional<Game> game;
    std::uint64_t playerId = 0;
    std::uint64_t session = 0;
    std::vector<std::uint64_t> endedSessions;

    std::vector<MessagePtr> heard;
    std::vector<MsgItems::ItemNotify> notices;
    std::map<std::int32_t, MsgItems::Item> items;
    std::map<std::int32_t, ItemDescriptor> descriptors;
    MsgConfig::SharedConfig config;
    Gamec gamec;

private:
    void forgetHeard() {
        heard.clear();
        notices.clear();
        m_mentioned.clear();
    }

    void hear(const google::protobuf::Message& message) {
        // The message belongs to the caller, so a copy of the same type is kept.
        const std::shared_ptr<google::protobuf::Message> copy(message.New());
        copy->CopyFrom(message);
        heard.push_back(copy);
        if (const auto* sent = dynamic_cast<const MsgConfig::SharedConfig*>(&message))
            gamec.applySharedConfig(config = *sent);
        // Reads from the copy, because the descriptors share its ownership and must not point into
        // a message that may end with this call.
        if (const auto* list = dynamic_cast<const MsgItemsDesc::ClientItemDescriptorList*>(copy.get()))
            for (const auto& desc : list->descs())
                if (list->who() == playerId)
                    descriptors[desc.type()].update({copy, &desc});
        if (const auto* initial = dynamic_cast<const MsgItems::Initial*>(&message))
            apply(initial->items());
        if (const auto* list = dynamic_cast<const MsgItems::ItemList*>(&message))
            apply(*list);
    }

    void apply(const MsgItems::ItemList& list) {
        // Holds for raids too, and even while putBackBy turns the clock back: the time that the
        // server reports must not follow it.
        EXPECT_EQ(list.system_time(), now);
        // Lists for a raid carry the raid's id and don't belong to the items at home.
        if (list.who() != playerId)
            return;
        if (list.initial())
            items.clear();
        // The descriptor of a type must have arrived before the first item of that type.
        for (const MsgItems::Item& item : list.changed()) {
            EXPECT_TRUE(descriptors.contains(item.type())) << item.type();
            items[item.id()] = item;
            m_mentioned.insert(item.id());
        }
        // Deleting an item that the client doesn't know fails the test.
        for (const std::int32_t id : list.deleted())
            EXPECT_EQ(items.erase(id), 1);
        notices.insert(notices.end(), list.notifies().begin(), list.notifies().end());
    }

    std::set<std::int32_t> m_mentioned;
};

} // namespace quintfell::rules
