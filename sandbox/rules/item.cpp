/*
 * Copies an item into its protobuf message, with the named values as lists of id and value in the
 * order of the names. The hidden values are left out.
 */
#include "sandbox/rules/item.h"

#include "protocol/MsgItems.pb.h"

namespace quintfell::rules {

template <class T, class Entry>
static void addNamed(const ByName<T>& values, google::protobuf::RepeatedPtrField<Entry>& entries) {
    for (const auto& [name, value] : values) {
        Entry* entry = entries.Add();
        entry->set_id(name);
        entry->set_value(value);
    }
}

void Item::describe(MsgItems::Item& item) const {
    item.set_id(id);
    item.set_type(static_cast<std::int32_t>(type));
    item.set_state(state);
    item.set_num1(num1);
    item.set_num2(num2);
    item.set_num3(num3);
    item.set_num4(num4);
    item.set_bit(bit);
    // A copy, because the timer is sent among the longs without being kept there. It replaces
    // longs of the same names.
    ByName<std::int64_t> times = longs;
    if (timer) {
        times["timeTo"] = timer->end;
        times["duration"] = timer->duration;
    }
    addNamed(nums, *item.mutable_num());
    addNamed(times, *item.mutable_long_());
    addNamed(flags, *item.mutable_flag());
}

} // namespace quintfell::rules
