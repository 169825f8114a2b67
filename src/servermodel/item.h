#pragma once

#include "core/lifetime/ref.h"
#include "protocol/messages.h"
#include "servermodel/item_context.h"
#include "servermodel/item_descriptor.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// An item of the home or of a raid, as the server sent it last. The client never changes it. The item keeps the
// descriptor of its first type. A missing named value counts as 0 or false. A missing 64-bit value is nothing, which
// differs from a 0 that was sent.
class Item {
public:
    using Message = std::shared_ptr<const MsgItems::Item>;

    Item(IItemContext& context, Message message, std::shared_ptr<const ItemDescriptor> descriptor);

    // Only for the item's location.
    void update(Message message) { m_message = std::move(message); }

    // The message is replaced each time the server sends the item.
    const Message& message() const { return m_message; }

    std::int32_t id() const;
    std::int32_t type() const;
    std::int32_t state() const;
    std::int32_t itemClass() const { return m_descriptor->itemClass(); }
    const ItemDescriptor& descriptor() const { return *m_descriptor; }

    // Depends only on the id.
    std::uint8_t seed() const { return m_seed; }

    // Empty after the location was destroyed. Items may outlive it.
    const Ref<IItemContext>& context() const { return m_context; }

    bool bit() const;
    const std::string& name() const;
    std::int32_t num1() const;
    std::int32_t num2() const;
    std::optional<std::uint64_t> long3() const;
    std::optional<std::uint64_t> long4() const;

    std::int32_t num(std::string_view id) const;
    std::optional<std::uint64_t> longNum(std::string_view id) const;
    bool flag(std::string_view id) const;
    std::vector<std::int32_t> prefixedNums(std::string_view prefix) const;

    bool descBool(std::string_view id) const { return m_descriptor->chooseBool(id, subject()); }
    std::int32_t descInt(std::string_view id) const { return m_descriptor->chooseInt(id, subject()); }
    std::optional<std::string> descStringOrNull(std::string_view id) const {
        return m_descriptor->chooseString(id, subject());
    }

    // Returns a resource id, which is empty if there is none.
    std::string descResource(std::string_view id) const {
        return m_descriptor->chooseResource(id, subject()).value_or("");
    }

private:
    ItemDescriptor::Subject subject() const { return {state(), m_seed, std::nullopt}; }

    Ref<IItemContext> m_context;
    Message m_message;
    std::shared_ptr<const ItemDescriptor> m_descriptor;
    std::uint8_t m_seed;
};

using ItemPtr = std::shared_ptr<const Item>;

} // namespace quintfell
