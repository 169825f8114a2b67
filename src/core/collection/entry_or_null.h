#pragma once

#include <iterator>

namespace quintfell {

// The entry at a position that a layout or the server names; none outside the list.
template <class List>
auto* entryOrNull(const List& list, int index) {
    return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
}

} // namespace quintfell
