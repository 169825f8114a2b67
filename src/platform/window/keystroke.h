#pragma once

#include <cstdint>

namespace quintfell {

// The values of letters and digits are their character codes, for letters those of the capitals.
enum class Key : std::int32_t {
    NONE = 0,
    BACKSPACE = 8,
    TAB = 9,
    ENTER = 13,
    SPACE = 32,
    PAGE_UP = 33,
    PAGE_DOWN = 34,
    END = 35,
    HOME = 36,
    LEFT = 37,
    UP = 38,
    RIGHT = 39,
    DOWN = 40,
    INSERT = 45,
    DELETE = 46,
    BACKQUOTE = 192,
    BACK = 0x01000016, // the back key of a phone, or Escape
};

constexpr Key letterKey(char letter) {
    return static_cast<Key>(letter);
}

// A key was pressed or released. A key that is held down is reported as pressed again and again. Window::onText()
// reports typed text.
struct Keystroke {
    bool down = true;
    std::int32_t charCode = 0; // the character without Shift; 0 for keys without a character
    Key keyCode = Key::NONE;
    bool alt = false;
    bool ctrl = false;
    bool shift = false;

    friend bool operator==(const Keystroke&, const Keystroke&) = default;
};

} // namespace quintfell
