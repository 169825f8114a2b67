#pragma once

#include "core/events/callbacks.h"

#include <string>
#include <vector>

namespace quintfell {

class Window;
struct DeviceDescription;

// What the operating system knows of the device and does for the program.
class DeviceSystem {
public:
    static std::string manufacturer();
    static std::string os();

    // All that it says of the device. A desktop window counts as the screen of a tablet.
    static DeviceDescription describe(const Window& window);

    // Known once there is a window. A touch pad is none.
    static bool hasTouchScreen();

    // Language tags such as "en-GB", the player's favourite first.
    static std::vector<std::string> preferredLanguages();

    void keepAwake(bool on);
    bool isKeptAwake() const { return m_isKeptAwake; }

    // Asks whoever runs the program to end it with this exit code.
    void exit(int code) { m_exitWanted.call(code); }

    [[nodiscard]] Subscription onExit(std::function<void(int code)> callback) {
        return m_exitWanted.add(std::move(callback));
    }

private:
    bool m_isKeptAwake = false;
    Callbacks<int> m_exitWanted;
};

} // namespace quintfell
