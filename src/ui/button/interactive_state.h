#pragma once

#include <array>
#include <string_view>

namespace quintfell {

// The state of a control with respect to the pointer.
enum class InteractiveState { NORMAL, HOVERED, PUSHED, DISABLED };

// The keys of the looks in descriptions, in the order of the states.
inline constexpr std::array<std::string_view, 4> INTERACTIVE_STATE_KEYS{"normal", "hovered", "pushed", "disabled"};

template <class Look>
using ByInteractiveState = std::array<Look, INTERACTIVE_STATE_KEYS.size()>;

constexpr std::size_t indexOf(InteractiveState state) {
    return static_cast<std::size_t>(state);
}

} // namespace quintfell
