#pragma once

#include <iterator>
#include <type_traits>

namespace quintfell {

// The entry at a position that a layout or the server names: a copy of it where that is a pointer, else its address;
// empty outside the list.
template <class List>
auto entry(const List& list, int index) {
    using Entry = std::remove_cvref_t<decltype(list[0])>;
    const bool isInside = index >= 0 && index < std::ssize(list);
    if constexpr (requires(Entry pointer) { *pointer; })
        return isInside ? list[index] : Entry{};
    else
        return isInside ? &list[index] : nullptr;
}

} // namespace quintfell
