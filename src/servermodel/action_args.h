#pragma once

#include "protocol/action_choice.h"
#include "protocol/messages.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace quintfell {

class Item;

// An action of the player on an item, which the server carries out. Members without a value are left out of the
// message.
struct ActionArgs {
    static ActionArgs byItem(const Item& item);

    ActionArgs withChoice(ActionChoice value) const { return with(&ActionArgs::choice, value); }
    ActionArgs withReceiver(std::int32_t id) const { return with(&ActionArgs::receiverId, id); }
    ActionArgs withArg1(std::int32_t value) const { return with(&ActionArgs::arg1, value); }
    ActionArgs withArg2(std::int32_t value) const { return with(&ActionArgs::arg2, value); }
    ActionArgs withArg3(std::uint64_t value) const { return with(&ActionArgs::arg3, value); }
    ActionArgs withArgsList(const std::vector<std::int32_t>& list) const { return with(&ActionArgs::args, list); }

    // Fills all fields of the message except `who`, the id of the location.
    void fillMessage(MsgItems::ApplyAction& message) const;

    std::int32_t itemId = 0;
    std::int32_t debugTypeId = 0;
    std::optional<ActionChoice> choice;
    std::optional<std::int32_t> receiverId; // a second item, such as the cat that gets a medicine
    std::optional<std::int32_t> arg1;
    std::optional<std::int32_t> arg2;
    std::optional<std::uint64_t> arg3;
    std::vector<std::int32_t> args;

private:
    template <class Member, class Given>
    ActionArgs with(Member member, const Given& value) const {
        ActionArgs copy = *this;
        copy.*member = value;
        return copy;
    }
};

} // namespace quintfell
