#pragma once

#include "core/math/geometry.h"

#include <string>
#include <string_view>

namespace quintfell {

// What the system says of the device. A desktop window counts as the screen of an Android device.
struct DeviceDescription {
    std::string os;      // on a phone or tablet with iOS, "iPhone OS 15.1 iPhone14,2"
    std::string version; // its first word is "AND" on Android
    std::string manufacturer;
    Size screen;    // in pixels, however the device is held
    double dpi = 0; // pixels to an inch, as far as the system knows

    // Only for the log
    std::string capabilities; // the rest in one line
    std::string cpuArchitecture;
    std::string playerType;
    std::string screenColor;
    std::string touchScreenType;
    double pixelAspect = 1;
    bool isDebugger = false;
    bool hasTls = false;
};

// Answers what depends on the device alone: whether the game can run on it, and how large it is drawn. The game is laid
// out for 960 x 640 units, of which the scale makes the screen's pixels; what the screen has beyond that is extra
// space.
class DeviceCompabilityTest {
public:
    explicit DeviceCompabilityTest(DeviceDescription device);

    bool compatible() const { return m_compatible; }

    // Many a monitor doesn't know its size, or a projector says what can't be: then it is that of a common tablet.
    double dpi() const;
    double scale() const { return m_scale; }

    // The screen in units, lying on its long side.
    double maxWidth() const { return m_longSide / m_scale; }
    double maxHeight() const { return m_shortSide / m_scale; }

    // The class of the device, such as "android mid-normal" or "iPhone4".
    std::string_view type() const { return m_type; }

    // All classes that are known are phones and tablets.
    bool isTouchDevice() const { return m_type != UNKNOWN; }

    static constexpr bool canPlayStreamVideo() { return false; }
    static constexpr bool canLoadPacksConcurrently() { return false; }

    void logReport() const;

private:
    static constexpr std::string_view UNKNOWN = "unknown";

    void classifyAndroid();
    void classifyIos(std::string_view model);

    DeviceDescription m_device;
    double m_longSide;
    double m_shortSide;
    std::string_view m_type = UNKNOWN;
    bool m_compatible = true;
    bool m_isScaled = false;
    double m_scale = 1;
};

} // namespace quintfell
