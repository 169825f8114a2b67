/*
 * Sorts a device into a class by its system strings and its screen, and derives whether the game
 * can run and how many pixels a unit gets. The constructor decides all this once. Android is
 * recognized by the version, iOS by the words of the system's name, and a device that is neither
 * keeps the type "unknown" but can still be compatible. Only the Android branch changes the scale
 * from 1.
 */
#include "platform/device/device_compability_test.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"

#include <algorithm>
#include <iterator>
#include <sstream>
#include <vector>

namespace quintfell {

namespace {

constexpr double SMALLEST_LONG_SIDE = 320;
constexpr Size DESIGN_SPACE = {960, 640};
constexpr double SMALLEST_DPI = 72;
constexpr double LARGEST_DPI = 1000;
constexpr double COMMON_DPI = 160;

struct IosDevice {
    std::string_view type;
    bool compatible;
};

// The first entry that matches counts.
constexpr IosDevice IOS_DEVICES[] = {
    {"iPhone1,1", false}, {"iPhone1", false}, {"iPhone2", false}, {"iPhone3", true},  {"iPhone4", true},
    {"iPhone", true},     {"iPad1", false},   {"iPad2", true},    {"iPad3", true},    {"iPad", true},
    {"iPod1,1", false},   {"iPod2,1", false}, {"iPod3,1", false}, {"iPod4,1", false}, {"iPod", true},
};

// Returns whether the model matches the type. A type with a comma stands for one model, a type that ends in a digit for
// a generation, and any other for all models of a kind.
bool matches(std::string_view type, std::string_view model) {
    if (type.find(',') != std::string_view::npos)
        return type == model;
    // Comparing the whole part before the comma keeps generations apart: "iPhone1" matches
    // "iPhone1,2" but not "iPhone14,2", which goes on to the entry "iPhone". The type must not be
    // empty, because back() needs a character.
    const bool isGeneration = type.back() >= '0' && type.back() <= '9';
    return isGeneration ? type == model.substr(0, model.find(',')) : model.starts_with(type);
}

std::vector<std::string> words(const std::string& text) {
    std::istringstream in(text);
    return {std::istream_iterator<std::string>(in), {}};
}

std::string_view androidType(double longSide, int dpi) {
    if (longSide < SMALLEST_LONG_SIDE)
        return "android generic uncompatible";
    if (longSide < 960)
        return "android low-end";
    if (longSide < 1536)
        return "android mid-normal";
    if (longSide >= 2048)
        return "android extra-high-res screen";
    // The density matters only for long sides from 1536 to below 2048. A side of 1920 is a small
    // screen at 420 dpi, a large one at 320 and an extra-large one at 240.
    if (dpi > 320)
        return "android high-res small screen";
    return dpi > 240 ? "android high-res large screen" : "android high-res extra-large screen";
}

} // namespace

DeviceCompabilityTest::DeviceCompabilityTest(DeviceDescription device)
    : m_device(std::move(device)),
      m_longSide(std::max(m_device.screen.width, m_device.screen.height)),
      m_shortSide(std::min(m_device.screen.width, m_device.screen.height)) {
    // "iPhone OS 15.1 iPhone14,2" gives four words, and the model is the last, os[3]. With fewer
    // words the device stays unknown.
    const std::vector<std::string> os = words(m_device.os);
    if (m_device.version.starts_with("AND"))
        classifyAndroid();
    else if (os.size() > 3 && os[0] == "iPhone" && os[1] == "OS")
        classifyIos(os[3]);
    // The size limit applies to all devices. It can only take compatibility away, so a model that
    // the table rejects stays rejected.
    m_compatible = m_compatible && m_longSide >= SMALLEST_LONG_SIDE;
}

// Both limits are valid values themselves.
double DeviceCompabilityTest::dpi() const {
    return m_device.dpi >= SMALLEST_DPI && m_device.dpi <= LARGEST_DPI ? m_device.dpi : COMMON_DPI;
}

void DeviceCompabilityTest::classifyAndroid() {
    m_type = androidType(m_longSide, toInt32(dpi()));
    m_isScaled = m_longSide >= SMALLEST_LONG_SIDE;
    // The smaller ratio lets the whole design space fit. For 1920 x 1080 the ratios are 2 and
    // 1.6875, so the scale is 1.6875 and the screen measures about 1138 x 640 units.
    if (m_isScaled)
        m_scale = std::min(m_longSide / DESIGN_SPACE.width, m_shortSide / DESIGN_SPACE.height);
}

void DeviceCompabilityTest::classifyIos(std::string_view model) {
    // Stays if no entry matches, and such a model counts as compatible.
    m_type = "iOS Unknown";
    for (const IosDevice& device : IOS_DEVICES)
        if (matches(device.type, model)) {
            // The view points to a literal in the table, so it stays valid as long as the program
            // runs.
            m_type = device.type;
            m_compatible = device.compatible;
            return;
        }
}

void DeviceCompabilityTest::logReport() const {
    Logger::trace(concat("Device capabilities string: ", m_device.capabilities, "\n"));
    Logger::info("OS: " + m_device.os);
    Logger::info("Version: " + m_device.version);
    Logger::info("CPU Arch: " + m_device.cpuArchitecture);
    Logger::info("Manufacturer: " + m_device.manufacturer);
    Logger::info(concat("is debugger?: ", m_device.isDebugger));
    Logger::info("Player type: " + m_device.playerType);
    Logger::info(concat("Screen size: ", m_device.screen.width, "x", m_device.screen.height));
    // This is the corrected value, which may differ from the one that the system gave.
    Logger::info(concat("Screen DPI: ", dpi()));
    Logger::info(concat("Pixel aspect: ", m_device.pixelAspect));
    Logger::info("Screen color: " + m_device.screenColor);
    Logger::info("Tuuch screen type: " + m_device.touchScreenType);
    Logger::info(concat("Has TLS: ", m_device.hasTls));
    Logger::info(concat("Device type: ", m_type));
    if (m_isScaled)
        Logger::info(concat("Tuning scaling for device will be applied, scale=", m_scale));
}

} // namespace quintfell
