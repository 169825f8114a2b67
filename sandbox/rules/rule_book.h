#pragma once

#include "protocol/MsgConfig.pb.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/action_choice.h"
#include "sandbox/rules/descriptor.h"
#include "sandbox/rules/turn.h"

namespace quintfell::rules {

using Action = MsgItems::ApplyAction;

// All rules of the game. Each theme writes its own into it, and the game plays by it.
struct RuleBook {
    using Rule = std::function<void(Turn&)>;
    using ItemRule = std::function<void(Turn&, Item&)>;
    using ActionRule = std::function<void(Turn&, Item&, const Action&)>;
    using CheatRule = std::function<void(Turn&, std::int32_t num)>;
    using MessageRule = std::function<void(Turn&, const google::protobuf::Message&)>;

    // With every theme in it.
    RuleBook();

    // What every client is told before its home.
    MsgConfig::SharedConfig config;
    MsgItemsDesc::ClientItemDescriptorList descriptors;

    Descriptor describe(Type type, HomeItemClass itemClass) { return {descriptors, type, itemClass}; }

    // Once for each player, also for those who were there before the theme. The name is the theme's.
    std::vector<std::pair<std::string, Rule>> moveIn;

    // After the client was sent its home.
    std::vector<Rule> logIn;

    // Before and after every turn, in the order of the themes: makes items show what follows from all else.
    std::vector<Rule> refresh;

    std::map<std::pair<Type, ActionChoice>, ActionRule> actions;

    // The item's timer has run out and is gone. Nothing else makes a turn while the player does nothing.
    std::map<Type, ItemRule> timers;

    // For the console. Goods need no row: "spawn" adds to them, and "cheat" sets them.
    std::map<Type, CheatRule> spawns;
    std::map<Type, CheatRule> cheats;

    // From a player who has logged in. Several themes may listen to one kind.
    std::multimap<const google::protobuf::Descriptor*, MessageRule> messages;

    template <class Message>
    void onMessage(std::function<void(Turn&, const Message&)> rule) {
        messages.emplace(Message::descriptor(), [rule](Turn& turn, const google::protobuf::Message& message) {
            rule(turn, static_cast<const Message&>(message));
        });
    }

    // Ends the item's timer now, as if it had run out.
    void finishTimer(Turn& turn, Item& item) const;

    // Lets happen what is due by the turn's time, each thing at its own moment.
    void catchUp(Turn& turn) const;

    void refreshAll(Turn& turn) const;
};

} // namespace quintfell::rules
