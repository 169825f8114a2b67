#pragma once

#include "core/events/signal.h"
#include "core/serialization/archive.h"

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace quintfell {

class UIContext;

// A condition on the game's state that the content describes. It calls back when its value may have changed. Hints wait
// for such conditions.
class ICondition : public Creatable, public Referable {
public:
    // Call this once. The callback may be called before this returns, and it may destroy the condition.
    void init(std::function<void()> update);

    virtual bool check() const = 0;

    // Calls the owner back whenever the signal fires, as long as the condition lives.
    void watch(IObservable& observable) { hold(observable.addObserver(notifier())); }

    // Returns that callback, for sources that aren't an IObservable.
    std::function<void()> notifier();
    void hold(Subscription subscription) { m_subscriptions.push_back(std::move(subscription)); }

protected:
    virtual void onInit() {}
    bool hasOwner() const { return m_update != nullptr; }

    // Calls the owner back. Call this last.
    void notify() const;

private:
    std::function<void()> m_update;
    std::vector<Subscription> m_subscriptions;
};

// A condition that is always true or always false.
class ConditionConst final : public ICondition {
public:
    explicit ConditionConst(bool value) : m_value(value) {}
    bool check() const override { return m_value; }

private:
    bool m_value;
};

using Conditions = std::vector<std::unique_ptr<ICondition>>;

namespace ConditionUtils {

// Returns an archive with the game in its context. Conditions can only be made from such an archive.
Archive fillSerializationContext(UIContext& game, const Archive& context = {});
UIContext* getCtxOrNull(const Archive& archive);

// Returns the conditions of a list. Invalid entries are left out.
Conditions parse(const Archive& archive, std::string_view key);

// Returns the condition under a key. Without a valid one, returns a condition that is always true, and logs the warning
// if the key exists.
std::unique_ptr<ICondition> parseOrTrue(const Archive& archive, std::string_view key, std::string_view warning = {});

// Initialises all conditions. The callback may destroy the list.
void init(const Conditions& conditions, const std::function<void()>& update);

// Returns true if all conditions are true.
bool check(const Conditions& conditions);

} // namespace ConditionUtils

// Registers a type of condition. If the context has no game, an error is logged and no condition is made.
using ConditionCreator = std::function<std::unique_ptr<ICondition>(const Archive& keys, UIContext& game)>;
void registerCondition(TypeFactory& factory, std::string_view name, ConditionCreator creator);

// Defines a type of condition without a state of its own as a table. Upper libraries, which know more about the game,
// cast the UIContext:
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
