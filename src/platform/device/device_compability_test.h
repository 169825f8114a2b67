#pragma once

#include "core/math/geometry.h"

#include <string>
#include <string_view>

namespace quintfell {

// The system's description of the device. A desktop window counts as the screen of an Android device.
struct DeviceDescription {
    std::string os;      // for example "iPhone OS 15.1 iPhone14,2" on iOS
    std::string version; // begins with the word "AND" on Android
    std::string manufacturer;
    Size screen;    // in pixels, in either orientation
    double dpi = 0; // pixels per inch; 0 if the system doesn't know

    // These are only for the log.
    std::string capabilities; // all other properties in one line
    std::string cpuArchitecture;
    std::string playerType;
    std::string screenColor;
    std::string touchScreenType;
    double pixelAspect = 1;
    bool isDebugger = false;
    bool hasTls = false;
};

// Decides whether the game can run on a device, and at which scale it is drawn. The game is designed for 960 x 640
// units. The scale is the number of pixels for one unit. A screen of another shape has additional space on two sides.
class DeviceCompabilityTest {
public:
    explicit DeviceCompabilityTest(DeviceDescription device);

    bool compatible() const { return m_compatible; }

    // The pixels per inch. If the system gives no value or an impossible one, as for some monitors, returns that of a
    // common tablet.
    double dpi() const;
    double scale() const { return m_scale; }

    // The size of the screen in units, in landscape orientation.
    double maxWidth() const { return m_longSide / m_scale; }
    double maxHeight() const { return m_shortSide / m_scale; }

    // The class of the device, such as "android mid-normal" or "iPhone4".
    std::string_view type() const { return m_type; }

    // True for every known class, because all of them are phones and tablets.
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
