/*
 * Turns SDL's events into calls of the subscribed callbacks. poll() empties SDL's queue through
 * take(). Mouse and finger events end in takePointer(), which tracks the pressed pointers in
 * m_pressed and gathers unreported actions in m_pointers. sendPointers() reports these together,
 * at the end of poll() and before other kinds of events are handled, which keeps the order. Places
 * are converted to pixels on the way in, and back to the system's units for text input.
 */
#include "platform/window/window.h"

#include "platform/gpu/gpu_device.h"
#include "platform/window/key_codes.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

namespace quintfell {

static SDL_Window* handle() {
    return GpuDevice::instance().window();
}

Window& Window::instance() {
    static Window window;
    return window;
}

Window::Window() {
    handle();
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"); // fingers must not be reported as a mouse too
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // SDL turns text input on by itself on some systems. It has to be off to match the empty
    // m_textPlace, since askForText() does nothing when the place is unchanged.
    SDL_StopTextInput();
}

// Also keeps the player from making the window so small that the game can't be read. A window that is shown smaller
// than that may keep its size.
void Window::show(Size size) {
    constexpr Size LEAST{480, 320};
    // Set before the size, because SDL raises a requested size to the current minimum. Showing 400
    // x 600 gives a minimum of 400 x 320.
    SDL_SetWindowMinimumSize(handle(), static_cast<int>(std::min(size.width, LEAST.width)),
                             static_cast<int>(std::min(size.height, LEAST.height)));
    SDL_SetWindowSize(handle(), static_cast<int>(size.width), static_cast<int>(size.height));
    SDL_SetWindowPosition(handle(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
    SDL_ShowWindow(handle());
}

Size Window::size() const {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(handle(), &width, &height);
    return {static_cast<double>(width), static_cast<double>(height)};
}

double Window::dpi() const {
    float diagonal = 0;
    const bool isKnown = SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(handle()), &diagonal, nullptr, nullptr) == 0;
    return isKnown ? diagonal : 0;
}

void Window::poll() {
    SDL_Event event;
    while (SDL_PollEvent(&event))
        take(event);
    sendPointers();
}

// Keys without a character, such as the arrows, have SDLK_SCANCODE_MASK in their code and get
// charCode 0. The Command or Windows key counts as Ctrl.
static Keystroke keystrokeOf(const SDL_KeyboardEvent& event) {
    const SDL_Keysym& key = event.keysym;
    const auto held = [&](int modifier) { return (key.mod & modifier) != 0; };
    return {.down = event.type == SDL_KEYDOWN,
            .charCode = key.sym & SDLK_SCANCODE_MASK ? 0 : key.sym,
            .keyCode = keyOfSystem(key.sym, key.scancode),
            .alt = held(KMOD_ALT),
            .ctrl = held(KMOD_CTRL | KMOD_GUI),
            .shift = held(KMOD_SHIFT)};
}

void Window::take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_MOUSEMOTION:
        return takeMouse(event.motion.state & SDL_BUTTON_LMASK ? PointerPhase::MOVED : PointerPhase::HOVER,
                         event.motion.x, event.motion.y);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            takeMouse(event.type == SDL_MOUSEBUTTONDOWN ? PointerPhase::BEGAN : PointerPhase::ENDED, event.button.x,
                      event.button.y);
        return;
    case SDL_FINGERDOWN:
        return takeFinger(event, PointerPhase::BEGAN);
    case SDL_FINGERMOTION:
        return takeFinger(event, PointerPhase::MOVED);
    case SDL_FINGERUP:
        return takeFinger(event, PointerPhase::ENDED);
    default:
        break;
    }

    sendPointers(); // they happened before this event
    switch (event.type) {
    case SDL_WINDOWEVENT:
        return takeWindowEvent(event);
    case SDL_APP_DIDENTERBACKGROUND:
        return setActive(false);
    case SDL_APP_DIDENTERFOREGROUND:
        return setActive(true);
    case SDL_MOUSEWHEEL:
        return m_wheelTurned.call(event.wheel.preciseY);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return m_keyUsed.call(keystrokeOf(event.key));
    case SDL_TEXTINPUT:
        return m_textTyped.call(event.text.text);
    case SDL_QUIT:
    case SDL_APP_TERMINATING:
        return m_exitWanted.call();
    default:
        return;
    }
}

void Window::takeWindowEvent(const SDL_Event& event) {
    switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        return setActive(false);
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
        return setActive(true);
    case SDL_WINDOWEVENT_LEAVE:
        return takeMouse(PointerPhase::GONE, 0, 0);
    case SDL_WINDOWEVENT_SIZE_CHANGED: {
        m_resized.call(size());
        // This bit is also set in SDL's desktop full screen mode. A change of mode is only noticed
        // here, together with a change of size.
        const bool full = (SDL_GetWindowFlags(handle()) & SDL_WINDOW_FULLSCREEN) != 0;
        if (std::exchange(m_fullScreen, full) != full)
            m_fullScreenChanged.call(full);
        return;
    }
    default:
        return;
    }
}

// A repeated state has no effect, for example hidden after minimised. When the window becomes
// inactive, pressed pointers are reported as GONE before onActivate() callbacks run, since their
// release may not arrive.
void Window::setActive(bool active) {
    if (std::exchange(m_active, active) == active)
        return;
    if (!active) {
        // Loops over a copy, because takePointer() removes each of these pointers from m_pressed.
        for (Pointer pointer : std::vector(m_pressed)) {
            pointer.phase = PointerPhase::GONE;
            takePointer(pointer);
        }
        sendPointers();
    }
    m_activated.call(active);
}

// The system may use larger units than pixels for places in the window.
Point Window::pixelsPerUnit() const {
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(handle(), &width, &height);
    const Size pixels = size();
    // A window 800 units wide that is drawn with 1600 pixels gives 2.
    return {pixels.width / width, pixels.height / height};
}

void Window::takeMouse(PointerPhase phase, double x, double y) {
    const Point unit = pixelsPerUnit();
    // A leave event has no place, so the zeros from takeWindowEvent() are ignored and the mouse
    // stays where it was last.
    const Point place = phase == PointerPhase::GONE ? m_mousePlace : Point{x * unit.x, y * unit.y};
    takePointer({Pointer::MOUSE, phase, place, std::exchange(m_mousePlace, place)});
}

void Window::takeFinger(const SDL_Event& event, PointerPhase phase) {
    const Size all = size();
    const Point place{event.tfinger.x * all.width, event.tfinger.y * all.height};
    // Id 0 belongs to the mouse, so SDL's finger 0 becomes 1. takePointer() replaces the previous
    // place if the finger is already pressed.
    takePointer({static_cast<int>(event.tfinger.fingerId) + 1, phase, place, place});
}

// Returns whether a pointer's action counts. Without multi-touch, only the first finger counts until it is lifted.
bool Window::counts(const Pointer& pointer) const {
    const bool touches = pointer.phase != PointerPhase::HOVER && pointer.phase != PointerPhase::GONE;
    if (m_multiTouch || !touches)
        return true;
    // While finger 1 is down, the BEGAN of finger 2 is refused, and so are its moves and its end,
    // because its id isn't in m_pressed. Lifting finger 1 doesn't change that; finger 2 has to
    // touch again.
    return pointer.phase == PointerPhase::BEGAN ? m_pressed.empty()
                                                : std::ranges::count(m_pressed, pointer.id, &Pointer::id) > 0;
}

void Window::takePointer(Pointer pointer) {
    if (!counts(pointer))
        return;
    const auto pressed = std::ranges::find(m_pressed, pointer.id, &Pointer::id);
    if (pressed != m_pressed.end()) {
        pointer.previous = pressed->place;
        m_pressed.erase(pressed);
    }
    // With multi-touch, MOVED adds a pointer even without a BEGAN, for example when a drag returns
    // after the mouse left the window.
    if (pointer.phase == PointerPhase::BEGAN || pointer.phase == PointerPhase::MOVED)
        m_pressed.push_back(pointer);

    const auto waiting = std::ranges::find(m_pointers, pointer.id, &Pointer::id);
    if (waiting != m_pointers.end()) {
        const bool moves = pointer.phase == PointerPhase::MOVED || pointer.phase == PointerPhase::HOVER;
        if (moves && waiting->phase == pointer.phase) {
            // The waiting action keeps its own previous place: moves from 10 to 14 and from 14 to
            // 20 are reported as one from 10 to 20.
            waiting->place = pointer.place;
            return;
        }
        // Different phases can't be merged, so a press and a release within one poll() reach the
        // callbacks in two calls.
        sendPointers();
    }
    m_pointers.push_back(pointer);
}

void Window::sendPointers() {
    if (m_pointers.empty())
        return;
    // Emptied before the calls, so that actions added during them start a new list and the
    // callbacks' span stays valid.
    const std::vector<Pointer> pointers = std::exchange(m_pointers, {});
    m_pointersMoved.call(pointers);
}

void Window::askForText(std::optional<Rectangle> place) {
    if (std::exchange(m_textPlace, place) == place)
        return;
    if (!place)
        return SDL_StopTextInput();
    const Point unit = pixelsPerUnit();
    const SDL_Rect rectangle{static_cast<int>(place->x / unit.x), static_cast<int>(place->y / unit.y),
                             static_cast<int>(place->width / unit.x), static_cast<int>(place->height / unit.y)};
    SDL_SetTextInputRect(&rectangle);
    SDL_StartTextInput();
}

void Window::showHandCursor(bool on) {
    if (std::exchange(m_handCursor, on) == on)
        return;
    static SDL_Cursor* const hand = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND);
    SDL_SetCursor(on ? hand : SDL_GetDefaultCursor());
}

void Window::setClipboard(const std::string& text) {
    SDL_SetClipboardText(text.c_str());
}

std::string Window::clipboard() {
    char* text = SDL_GetClipboardText();
    // The caller has to free SDL's text, so it is copied first; null becomes an empty string.
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

} // namespace quintfell
