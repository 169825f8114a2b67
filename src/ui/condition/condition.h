#pragma once

#include "core/events/signal.h"
#include "core/serialization/archive.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

class UIContext;

// A truth about the game that content describes and that says when it may have changed: what hints wait for.
class ICondition : public Creatable, public Referable {
public:
    // Once. The callback may be called before this returns, and it may end the condition.
    void init(std::function<void()> update);

    virtual bool check() const = 0;

    // Tells the owner whenever this fires, for as long as the condition lives.
    void watch(IObservable& observable) { hold(observable.addObserver(notifier())); }

    // The same for what takes a callback in another way.
    std::function<void()> notifier();
    void hold(Subscription subscription) { m_subscriptions.push_back(std::move(subscription)); }

protected:
    virtual void onInit() {}
    bool hasOwner() const { return m_update != nullptr; }

    // Call it last.
    void notify() const;

private:
    std::function<void()> m_update;
    std::vector<Subscription> m_subscriptions;
};

// Holds always or never, whatever the game does.
class ConditionConst final : public ICondition {
public:
    explicit ConditionConst(bool value) : m_value(value) {}
    bool check() const override { return m_value; }

private:
    bool m_value;
};

using Conditions = std::vector<std::unique_ptr<ICondition>>;

namespace ConditionUtils {

// Conditions can be made only from an archive whose context holds the game.
Archive fillSerializationContext(UIContext& game, const Archive& context = {});
UIContext* getCtxOrNull(const Archive& archive);

// The conditions of a list; what is none is left out.
Conditions parse(const Archive& archive, std::string_view key);

// The condition under a key; else one that always holds, with the warning if any when the key is there.
std::unique_ptr<ICondition> parseOrTrue(const Archive& archive, std::string_view key, std::string_view warning = {});

// Also when the callback ends the list.
void init(const Conditions& conditions, const std::function<void()>& update);

// All of them hold.
bool check(const Conditions& conditions);

} // namespace ConditionUtils

// Registers a type of condition. Without a game in the context none is made, and that is logged.
using ConditionCreator = std::function<std::unique_ptr<ICondition>(const Archive& keys, UIContext& game)>;
void registerCondition(TypeFactory& factory, std::string_view name, ConditionCreator creator);

// A type of condition that remembers nothing, as a table for registerTables. Floors that know more of the game cast it:
//
//   const ConditionType ConditionHostCatSelected{
//       .name = "condition/hostCatSelected",
//       .watch = [](ICondition& self, auto& game, auto&) { self.watch(raidOf(game).victimChanged()); },
//       .holds = [](auto& game, auto&) { return raidOf(game).victimOrNull() != nullptr; },
//   };
struct ConditionType {
    void registerIn(TypeFactory& factory) const;

    std::string_view name;
    void (*watch)(ICondition& self, UIContext& game, const Archive& keys);
    bool (*holds)(UIContext& game, const Archive& keys);
};

} // namespace quintfell
