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
    Size screen; // in pixels, however the device is held
    double dpi = 0;
};

// Answers what depends on the device alone: whether the game can run on it, and how large it is drawn. The game is laid
// out for 960 x 640 units, of which the scale makes the screen's pixels; what the screen has beyond that is extra
// space.
class DeviceCompabilityTest {
public:
    explicit DeviceCompabilityTest(DeviceDescription device);

    bool compatible() const { return m_compatible; }
    double dpi() const { return m_device.dpi; }
    double scale() const { return m_scale; }

    // The screen in units, lying on its long side.
    double maxWidth() const { return m_longSide / m_scale; }
    double maxHeight() const { return m_shortSide / m_scale; }

    // The class of the device, such as "android mid-normal" or "iPhone4".
    std::string_view type() const { return m_type; }

    void logReport() const;

private:
    void classifyAndroid();
    void classifyIos(std::string_view model);

    DeviceDescription m_device;
    double m_longSide;
    double m_shortSide;
    std::string_view m_type = "unknown";
    bool m_compatible = true;
    double m_scale = 1;
};

} // namespace quintfell
