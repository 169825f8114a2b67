/*
 * Builds SDL events by hand and puts them into SDL's queue, where Window::poll() takes them out in
 * order like real ones. No callback of Window runs before that poll. The functions at the top fill
 * in the fields that Window reads, and the public methods choose the type of event. resize()
 * differs: it changes the real window and leaves the event to SDL.
 */
#include "platform/window/synthetic_input.h"

#include "platform/gpu/gpu_device.h"
#include "platform/window/key_codes.h"
#include "platform/window/window.h"

#include <SDL.h>

#include <algorithm>

namespace quintfell {

static SDL_Event eventOf(std::uint32_t type) {
    SDL_Event event{};
    event.type = type;
    return event;
}

static void moveMouse(Point place, std::uint32_t buttons) {
    SDL_Event event = eventOf(SDL_MOUSEMOTION);
    event.motion.state = buttons;
    event.motion.x = static_cast<int>(place.x);
    event.motion.y = static_cast<int>(place.y);
    SDL_PushEvent(&event);
}

static void useButton(std::uint32_t type, Point place) {
    SDL_Event event = eventOf(type);
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = static_cast<int>(place.x);
    event.button.y = static_cast<int>(place.y);
    SDL_PushEvent(&event);
}

// SDL gives a finger's place as a fraction of the window, so the pixels are divided by the same
// size() that Window::takeFinger() multiplies with. In a window 480 pixels wide, x = 120 is sent
// as 0.25.
static void useFinger(std::uint32_t type, int finger, Point place) {
    const Size window = Window::instance().size();
    SDL_Event event = eventOf(type);
    event.tfinger.fingerId = finger;
    event.tfinger.x = static_cast<float>(place.x / window.width);
    event.tfinger.y = static_cast<float>(place.y / window.height);
    SDL_PushEvent(&event);
}

static void changeWindow(std::uint8_t change) {
    SDL_Event event = eventOf(SDL_WINDOWEVENT);
    event.window.event = change;
    SDL_PushEvent(&event);
}

void SyntheticInput::hover(Point place) {
    moveMouse(place, 0);
}

void SyntheticInput::press(Point place) {
    useButton(SDL_MOUSEBUTTONDOWN, place);
}

void SyntheticInput::drag(Point place) {
    // The button mask makes Window report MOVED; hover() sends 0, which gives HOVER.
    moveMouse(place, SDL_BUTTON_LMASK);
}

void SyntheticInput::release(Point place) {
    useButton(SDL_MOUSEBUTTONUP, place);
}

void SyntheticInput::leave() {
    changeWindow(SDL_WINDOWEVENT_LEAVE);
}

void SyntheticInput::putFinger(int finger, Point place) {
    useFinger(SDL_FINGERDOWN, finger, place);
}

void SyntheticInput::moveFinger(int finger, Point place) {
    useFinger(SDL_FINGERMOTION, finger, place);
}

void SyntheticInput::liftFinger(int finger, Point place) {
    useFinger(SDL_FINGERUP, finger, place);
}

void SyntheticInput::wheel(double lines) {
    SDL_Event event = eventOf(SDL_MOUSEWHEEL);
    event.wheel.preciseY = static_cast<float>(lines);
    SDL_PushEvent(&event);
}

// The charCode isn't sent, as Window derives it from the system's code: the key 'A' is 65, goes
// out as 97, and arrives with charCode 97 and keyCode 65.
void SyntheticInput::key(const Keystroke& keystroke) {
    SDL_Event event = eventOf(keystroke.down ? SDL_KEYDOWN : SDL_KEYUP);
    event.key.keysym.sym = systemCodeOf(keystroke.keyCode);
    event.key.keysym.mod = static_cast<std::uint16_t>(
        (keystroke.alt ? KMOD_LALT : 0) | (keystroke.ctrl ? KMOD_LCTRL : 0) | (keystroke.shift ? KMOD_LSHIFT : 0));
    SDL_PushEvent(&event);
}

// Sends the text in small pieces, like the system does, and never splits a character.
void SyntheticInput::type(std::string_view text) {
    const auto continues = [](char byte) { return (byte & 0xC0) == 0x80; };
    while (!text.empty()) {
        // Starts at 1 so that even a stray continuation byte is consumed and the loop ends. For
        // the bytes C3 A9, the second continues the first and the length becomes 2.
        std::size_t length = 1;
        while (length < text.size() && continues(text[length]))
            ++length;
        SDL_Event event = eventOf(SDL_TEXTINPUT);
        text.copy(event.text.text, std::min(length, sizeof(event.text.text) - 1));
        SDL_PushEvent(&event);
        text.remove_prefix(length);
    }
}

void SyntheticInput::resize(Size size) {
    SDL_SetWindowSize(GpuDevice::instance().window(), static_cast<int>(size.width), static_cast<int>(size.height));
}

// Only tells Window about the change, which makes it inactive; the real window stays as it is.
void SyntheticInput::minimise() {
    changeWindow(SDL_WINDOWEVENT_MINIMIZED);
}

void SyntheticInput::restore() {
    changeWindow(SDL_WINDOWEVENT_RESTORED);
}

void SyntheticInput::exit() {
    SDL_Event event = eventOf(SDL_QUIT);
    SDL_PushEvent(&event);
}

} // namespace quintfell
