/*
 * Reads the timer from an item's fields, and sends the player's actions through the item's
 * context, with or without asking the guard first.
 */
#include "servermodel/typed_item.h"

#include "core/text/concat.h"
#include "protocol/item_id.h"

namespace quintfell {

std::optional<ItemTimer> TypedItem::timer() const {
    // The presence of this field alone decides whether the item is waiting. A missing duration
    // counts as 0.
    const auto endTime = m_item->longNum("timeTo");
    if (!endTime)
        return std::nullopt;
    return ItemTimer{.endTime = static_cast<double>(*endTime),
                     .duration = static_cast<double>(m_item->longNum("duration").value_or(0)),
                     .timeContext = m_item->context().get(),
                     .record = m_item->message()};
}

void TypedItem::send(const ActionArgs& args) const {
    // Without a context the action is dropped, and nothing is logged.
    if (const auto& context = m_item->context())
        context->applyAction(args);
}

// The guard is asked here and not in send(), so a direct send() neither heeds it nor affects it.
void TypedItem::sendGuarded(const ActionArgs& args) {
    if (passesGuard())
        send(args);
}

std::string TypedItem::reportAs(std::string_view name) const {
    return concat(name, ": id=", ItemId::prettify(id()));
}

} // namespace quintfell
