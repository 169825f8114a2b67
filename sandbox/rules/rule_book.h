#pragma once

#include "protocol/MsgConfig.pb.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/action_choice.h"
#include "sandbox/rules/descriptor.h"
#include "sandbox/rules/turn.h"

namespace quintfell::rules {

using Action = MsgItems::ApplyAction;

// All rules of the game. Each theme adds its own, and Game applies them.
struct RuleBook {
    using Rule = std::function<void(Turn&)>;
    using ItemRule = std::function<void(Turn&, Item&)>;
    using ActionRule = std::function<void(Turn&, Item&, const Action&)>;
    using CheatRule = std::function<void(Turn&, std::int32_t num)>;
    using MessageRule = std::function<void(Turn&, const google::protobuf::Message&)>;

    // Adds the rules of all themes.
    RuleBook();

    // The configuration that every client gets before its home.
    MsgConfig::SharedConfig config;
    MsgItemsDesc::ClientItemDescriptorList descriptors;

    Descriptor describe(Type type, HomeItemClass itemClass) { return {descriptors, type, itemClass}; }

    // Applied once to each player, also to those who are older than the rule. The string is the rule's name. It must be
    // unique and never change, because the players' files contain the names of the rules that were applied.
    std::vector<std::pair<std::string, Rule>> moveIn;

    // Applied after a log-in, when the client has been sent its home.
    std::vector<Rule> logIn;

    // Applied in the order of the themes before and after every turn. These rules bring items up to date with all else
    // that the server knows about the player, such as the goods.
    std::vector<Rule> refresh;

    std::map<std::pair<Type, ActionChoice>, ActionRule> actions;

    // Applied when the timer of an item has run out; the item has no timer then. Only timers cause turns while the
    // player does nothing.
    std::map<Type, ItemRule> timers;

    // The console's commands "spawn" and "cheat" for a type. Goods need no rule here: "spawn" adds to them, and "cheat"
    // sets them.
    std::map<Type, CheatRule> spawns;
    std::map<Type, CheatRule> cheats;

    // Rules for the messages of players who have logged in. Several themes may handle the same message.
    std::multimap<const google::protobuf::Descriptor*, MessageRule> messages;

    template <class Message>
    void onMessage(std::function<void(Turn&, const Message&)> rule) {
        messages.emplace(Message::descriptor(), [rule](Turn& turn, const google::protobuf::Message& message) {
            rule(turn, static_cast<const Message&>(message));
        });
    }

    // Ends the item's timer now, as if it had run out.
    void finishTimer(Turn& turn, Item& item) const;

    // Applies everything that is due by the turn's time. Each timer's rule sees the moment when the timer ran out.
    void catchUp(Turn& turn) const;

    void refreshAll(Turn& turn) const;
};

} // namespace quintfell::rules
