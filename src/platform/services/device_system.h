#pragma once

#include "core/events/callbacks.h"

#include <string>
#include <vector>

namespace quintfell {

class Window;
struct DeviceDescription;

// Information about the device and services of the operating system.
class DeviceSystem {
public:
    static std::string manufacturer();
    static std::string os();

    // Describes the device. A desktop window counts as the screen of an Android device.
    static DeviceDescription describe(const Window& window);

    // Call this only after the window was made. A touch pad doesn't count.
    static bool hasTouchScreen();

    // Returns language tags such as "en-GB", beginning with the player's first choice.
    static std::vector<std::string> preferredLanguages();

    void keepAwake(bool on);
    bool isKeptAwake() const { return m_isKeptAwake; }

    // Asks the main program to end with this exit code.
    void exit(int code) { m_exitWanted.call(code); }

    [[nodiscard]] Subscription onExit(std::function<void(int code)> callback) {
        return m_exitWanted.add(std::move(callback));
    }

private:
    bool m_isKeptAwake = false;
    Callbacks<int> m_exitWanted;
};

} // namespace quintfell
