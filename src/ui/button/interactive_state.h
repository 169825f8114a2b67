#pragma once

#include <array>
#include <string_view>

namespace quintfell {

// How a control stands toward the pointer.
enum class InteractiveState { NORMAL, HOVERED, PUSHED, DISABLED };

// The keys under which descriptions give a look for each of them, in the same order.
inline constexpr std::array<std::string_view, 4> INTERACTIVE_STATE_KEYS{"normal", "hovered", "pushed", "disabled"};

template <class Look>
using ByInteractiveState = std::array<Look, INTERACTIVE_STATE_KEYS.size()>;

constexpr std::size_t indexOf(InteractiveState state) {
    return static_cast<std::size_t>(state);
}

} // namespace quintfell
