/*
 * Answers questions about an item from the protobuf message it holds at the moment, so results
 * change as soon as update() swaps the message. Plain fields are returned directly, while named
 * values are found by a linear search through the message's lists.
 */
#include "servermodel/item.h"

#include "core/random/random.h"
#include "protocol/MsgItems.pb.h"

namespace quintfell {

namespace {

// Returns the value of the first entry with this id, so a later duplicate has no effect.
template <class Result, class Entries>
std::optional<Result> firstNamed(const Entries& entries, std::string_view id) {
    for (const auto& entry : entries)
        if (entry.id() == id)
            return entry.value();
    return std::nullopt;
}

} // namespace

// The seed is computed from id(), which reads m_message, so m_message must stay declared before
// m_seed.
Item::Item(IItemContext& context, Message message, std::shared_ptr<const ItemDescriptor> descriptor)
    : m_context(context),
      m_message(std::move(message)),
      m_descriptor(std::move(descriptor)),
      m_seed(LCRandom::hashByte(static_cast<std::uint32_t>(id()))) {}

std::int32_t Item::id() const {
    return m_message->id();
}

std::int32_t Item::type() const {
    return m_message->type();
}

std::int32_t Item::state() const {
    return m_message->state();
}

bool Item::bit() const {
    return m_message->bit();
}

const std::string& Item::name() const {
    return m_message->name();
}

std::int32_t Item::num1() const {
    return m_message->num1();
}

std::int32_t Item::num2() const {
    return m_message->num2();
}

// Asks has_num3() first, because the protobuf getter gives a default value for an unset field as
// well.
std::optional<std::uint64_t> Item::long3() const {
    return m_message->has_num3() ? std::optional(m_message->num3()) : std::nullopt;
}

std::optional<std::uint64_t> Item::long4() const {
    return m_message->has_num4() ? std::optional(m_message->num4()) : std::nullopt;
}

std::int32_t Item::num(std::string_view id) const {
    return firstNamed<std::int32_t>(m_message->num(), id).value_or(0);
}

std::optional<std::uint64_t> Item::longNum(std::string_view id) const {
    return firstNamed<std::uint64_t>(m_message->long_(), id);
}

bool Item::flag(std::string_view id) const {
    return firstNamed<bool>(m_message->flag(), id).value_or(false);
}

// Keeps the message's order and any duplicates. The ids are dropped, so a caller can tell the
// values apart only by position.
std::vector<std::int32_t> Item::prefixedNums(std::string_view prefix) const {
    std::vector<std::int32_t> values;
    for (const auto& entry : m_message->num())
        if (entry.id().starts_with(prefix))
            values.push_back(entry.value());
    return values;
}

} // namespace quintfell
