#pragma once

#include <iterator>
#include <type_traits>

namespace quintfell {

// Returns the entry at an index that comes from a layout or the server: a copy if the entries are pointers, or else the
// entry's address. Returns null for an index outside the list.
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
