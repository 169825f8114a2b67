#pragma once

#include "core/events/callbacks.h"
#include "core/math/geometry.h"
#include "core/timers/fps.h"
#include "platform/window/keystroke.h"
#include "platform/window/pointer.h"

#include <algorithm>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

union SDL_Event;

namespace quintfell {

// The program's window and the player's input. Without a screen the window is only simulated. All callbacks are called
// within poll(), in the order of the events. Sizes and places are in pixels.
class Window {
public:
    static Window& instance();

    // This size is in the system's units, which may be larger than pixels.
    void show(Size size);
    Size size() const;

    // The pixels per inch of the window's screen; 0 if the system doesn't know.
    double dpi() const;

    // False while the player has minimised or hidden the window. A window without the focus still counts as active.
    bool active() const { return m_active; }

    void poll();

    // The number of frames per second. With a higher rate, everything that moves is faster.
    double frameRate() const { return m_frameRate; }

    void setFrameRate(double framesPerSecond) { m_frameRate = std::clamp(framesPerSecond, 1.0, 1000.0); }

    [[nodiscard]] Subscription onResize(std::function<void(Size)> callback) {
        return m_resized.add(std::move(callback));
    }

    [[nodiscard]] Subscription onActivate(std::function<void(bool)> callback) {
        return m_activated.add(std::move(callback));
    }

    [[nodiscard]] Subscription onFullScreen(std::function<void(bool)> callback) {
        return m_fullScreenChanged.add(std::move(callback));
    }

    // The callback gets the simultaneous actions of all pointers, at most one for each.
    [[nodiscard]] Subscription onPointers(std::function<void(std::span<const Pointer>)> callback) {
        return m_pointersMoved.add(std::move(callback));
    }

    // With `on` = false, only the first finger counts until it is lifted.
    void setMultiTouch(bool on) { m_multiTouch = on; }

    // The callback gets the number of lines to scroll; up is positive.
    [[nodiscard]] Subscription onWheel(std::function<void(double)> callback) {
        return m_wheelTurned.add(std::move(callback));
    }

    [[nodiscard]] Subscription onKeystroke(std::function<void(const Keystroke&)> callback) {
        return m_keyUsed.add(std::move(callback));
    }

    // The callback gets typed text in UTF-8. It is only called while text input is on; see askForText().
    [[nodiscard]] Subscription onText(std::function<void(std::string_view)> callback) {
        return m_textTyped.add(std::move(callback));
    }

    // Called when the player or the system wants the program to end.
    [[nodiscard]] Subscription onExit(std::function<void()> callback) { return m_exitWanted.add(std::move(callback)); }

    // Starts text input for a field at this place, and shows a phone's keyboard. Without a place, ends the input.
    void askForText(std::optional<Rectangle> place);

    void showHandCursor(bool on);
    bool handCursor() const { return m_handCursor; }

    static void setClipboard(const std::string& text);
    static std::string clipboard();

private:
    Window();

    void take(const SDL_Event& event);
    void takeWindowEvent(const SDL_Event& event);
    void takeMouse(PointerPhase phase, double x, double y);
    void takeFinger(const SDL_Event& event, PointerPhase phase);
    void takePointer(Pointer pointer);
    bool counts(const Pointer& pointer) const;
    void setActive(bool active);
    void sendPointers();
    Point pixelsPerUnit() const;

    bool m_active = true;
    bool m_fullScreen = false;
    bool m_multiTouch = true;
    double m_frameRate = FPS;
    std::optional<Rectangle> m_textPlace;
    bool m_handCursor = false;

    std::vector<Pointer> m_pressed;  // the last state of all pressed pointers
    std::vector<Pointer> m_pointers; // actions that weren't reported yet
    Point m_mousePlace;

    Callbacks<Size> m_resized;
    Callbacks<bool> m_activated;
    Callbacks<bool> m_fullScreenChanged;
    Callbacks<std::span<const Pointer>> m_pointersMoved;
    Callbacks<double> m_wheelTurned;
    Callbacks<const Keystroke&> m_keyUsed;
    Callbacks<std::string_view> m_textTyped;
    Callbacks<> m_exitWanted;
};

} // namespace quintfell
