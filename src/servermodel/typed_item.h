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

// An item as what its class makes it: its fields by their meaning, and what the player can do with it. It knows nothing
// of the world. It is made with make_shared, since its agent, widgets, selections and processes own it together.
class TypedItem : public Referable, public std::enable_shared_from_this<TypedItem> {
public:
    explicit TypedItem(ItemPtr item) : m_item(std::move(item)) {}

    const Item& item() const { return *m_item; }
    std::int32_t id() const { return m_item->id(); }
    std::int32_t type() const { return m_item->type(); }

    // None while the item waits for nothing.
    std::optional<ItemTimer> timer() const;

    // For its agent, first thing at every update: the server has answered, so the player may act again.
    virtual void acknowledgeUpdate() { m_guard.reset(); }

    virtual std::string debug_report() const = 0;

protected:
    ActionArgs action() const { return ActionArgs::byItem(*m_item); }
    ActionArgs action(ActionChoice choice) const { return action().withChoice(choice); }

    void send(const ActionArgs& args) const;

    // All guarded actions of an item share one guard, which drops them without a word.
    void sendGuarded(const ActionArgs& args);
    bool passesGuard() { return m_guard.check(); }

    // How every report begins: "HomeCat: id=7".
    std::string reportAs(std::string_view name) const;

private:
    ItemPtr m_item;
    ActionGuard m_guard;
};

// Makes the caller one of the item's owners.
template <std::derived_from<TypedItem> T>
std::shared_ptr<T> share(T& item) {
    return std::static_pointer_cast<T>(item.shared_from_this());
}

} // namespace quintfell
