/*
 * Copies an action into the message for the server; an optional member is tested for presence and
 * not for its value, so an argument of 0 is still sent.
 */
#include "servermodel/action_args.h"

#include "protocol/MsgItems.pb.h"
#include "servermodel/item.h"

namespace quintfell {

ActionArgs ActionArgs::byItem(const Item& item) {
    return {.itemId = item.id(), .debugTypeId = item.type()};
}

void ActionArgs::fillMessage(MsgItems::ApplyAction& message) const {
    message.set_item(itemId);
    message.set_debug_value(debugTypeId);
    if (choice)
        message.set_choice(static_cast<std::uint32_t>(*choice));
    if (receiverId)
        message.set_receiver(*receiverId);
    if (arg1)
        message.set_arg1(*arg1);
    if (arg2)
        message.set_arg2(*arg2);
    if (arg3)
        message.set_arg3(*arg3);
    // Assign replaces the whole list, whereas an unset member above leaves the message's old value
    // in place.
    message.mutable_args()->Assign(args.begin(), args.end());
}

} // namespace quintfell
