#include "platform/window/key_codes.h"

#include <SDL.h>

#include <algorithm>
#include <iterator>
#include <utility>

namespace quintfell {

// If two codes of the system stand for the same key, the first one is used for synthetic input.
static constexpr std::pair<std::int32_t, Key> NAMED[] = {
    {SDLK_AC_BACK, Key::BACK},  {SDLK_ESCAPE, Key::BACK},    {SDLK_BACKQUOTE, Key::BACKQUOTE},
    {SDLK_RETURN, Key::ENTER},  {SDLK_KP_ENTER, Key::ENTER}, {SDLK_DELETE, Key::DELETE},
    {SDLK_INSERT, Key::INSERT}, {SDLK_PAGEUP, Key::PAGE_UP}, {SDLK_PAGEDOWN, Key::PAGE_DOWN},
    {SDLK_HOME, Key::HOME},     {SDLK_END, Key::END},        {SDLK_LEFT, Key::LEFT},
    {SDLK_RIGHT, Key::RIGHT},   {SDLK_UP, Key::UP},          {SDLK_DOWN, Key::DOWN}};

static constexpr std::int32_t TO_CAPITAL = 'A' - 'a';

// Uses the key's position if the character doesn't help: many layouts have no backquote, some have no Latin letters.
Key keyOfSystem(std::int32_t code, std::int32_t place) {
    if (place == SDL_SCANCODE_GRAVE)
        return Key::BACKQUOTE;
    const auto* named = std::ranges::find(NAMED, code, &std::pair<std::int32_t, Key>::first);
    if (named != std::end(NAMED))
        return named->second;
    if (code >= 'a' && code <= 'z')
        return static_cast<Key>(code + TO_CAPITAL);
    if (code <= ' ' || (code >= '0' && code <= '9'))
        return static_cast<Key>(code);
    // Punctuation keys have no value in Key, because the same numbers are used for keys such as the arrows and Delete.
    if (code < 128)
        return Key::NONE;
    const bool isLetter = place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z;
    return isLetter ? static_cast<Key>('A' + place - SDL_SCANCODE_A) : Key::NONE;
}

std::int32_t systemCodeOf(Key key) {
    const auto* named = std::ranges::find(NAMED, key, &std::pair<std::int32_t, Key>::second);
    if (named != std::end(NAMED))
        return named->first;
    const auto code = static_cast<std::int32_t>(key);
    return code >= 'A' && code <= 'Z' ? code - TO_CAPITAL : code;
}

} // namespace quintfell
