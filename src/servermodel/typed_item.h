#pragma once

#include "core/lifetime/ref.h"
#include "core/observable/action_guard.h"
#include "servermodel/action_args.h"
#include "servermodel/item.h"
#include "servermodel/item_timer.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

// The base of the classes that give an item's fields their meaning and offer the player's actions on it. They don't
// know the world. Make them with make_shared, because agents, widgets and processes share the ownership. In names such
// as agentOrNull() and updateAgent(), "agent" means such an object and not an IAgent.
class TypedItem : public Referable, public std::enable_shared_from_this<TypedItem> {
public:
    explicit TypedItem(ItemPtr item) : m_item(std::move(item)) {}

    const Item& item() const { return *m_item; }
    std::int32_t id() const { return m_item->id(); }
    std::int32_t type() const { return m_item->type(); }

    // Returns nothing while the item isn't waiting.
    std::optional<ItemTimer> timer() const;

    // The agent calls this first at each update. The server has answered then, so the player may act again.
    virtual void acknowledgeUpdate() { m_guard.reset(); }

    virtual std::string debug_report() const = 0;

protected:
    ActionArgs action() const { return ActionArgs::byItem(*m_item); }
    ActionArgs action(ActionChoice choice) const { return action().withChoice(choice); }

    void send(const ActionArgs& args) const;

    // Sends the action unless the guard forbids it. All guarded actions of an item share one guard. A dropped action
    // isn't logged.
    void sendGuarded(const ActionArgs& args);
    bool passesGuard() { return m_guard.check(); }

    // Returns the beginning of a report, such as "HomeCat: id=7".
    std::string reportAs(std::string_view name) const;

private:
    ItemPtr m_item;
    ActionGuard m_guard;
};

// Returns a pointer that shares the ownership of the item.
template <std::derived_from<TypedItem> T>
std::shared_ptr<T> share(T& item) {
    return std::static_pointer_cast<T>(item.shared_from_this());
}

} // namespace quintfell
