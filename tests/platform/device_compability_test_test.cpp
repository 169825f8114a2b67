#include "platform/device/device_compability_test.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

#include <cmath>

namespace quintfell {

using testing::AllOf;
using testing::Contains;
using testing::SizeIs;

TEST(DeviceCompability, AndroidScreensAreScaledToTheDesign) {
    struct {
        Size screen;
        double dpi;
        const char* type;
        double scale, width, height;
    } const cases[] = {
        {{800, 480}, 240, "android low-end", 0.75, 800 / 0.75, 640},
        {{480, 800}, 240, "android low-end", 0.75, 800 / 0.75, 640},
        {{1280, 720}, 320, "android mid-normal", 1.125, 1280 / 1.125, 640},
        {{1920, 1080}, 480, "android high-res small screen", 1.6875, 1920 / 1.6875, 640},
        {{1920, 1080}, 320.9, "android high-res large screen", 1.6875, 1920 / 1.6875, 640},
        {{1920, 1080}, 240, "android high-res extra-large screen", 1.6875, 1920 / 1.6875, 640},
        {{2048, 1536}, 320, "android extra-high-res screen", 2048.0 / 960, 960, 720},
    };
    for (const auto& [screen, dpi, type, scale, width, height] : cases) {
        const DeviceCompabilityTest test({.os = "Linux", .version = "AND 1", .screen = screen, .dpi = dpi});
        EXPECT_EQ(test.type(), type);
        EXPECT_TRUE(test.compatible());
        EXPECT_DOUBLE_EQ(test.scale(), scale);
        EXPECT_DOUBLE_EQ(test.maxWidth(), width);
        EXPECT_DOUBLE_EQ(test.maxHeight(), height);
    }
    const DeviceCompabilityTest tiny({.version = "AND 1", .screen = {300, 200}});
    EXPECT_FALSE(tiny.compatible());
    EXPECT_EQ(tiny.scale(), 1);
    EXPECT_TRUE(tiny.isTouchDevice());
}

TEST(DeviceCompability, AnImpossibleDensityCountsAsThatOfACommonTablet) {
    const std::pair<double, double> cases[] = {{96, 96}, {480, 480}, {0, 160}, {-1, 160}, {7, 160}, {25400, 160}};
    for (const auto& [reported, used] : cases)
        EXPECT_EQ(DeviceCompabilityTest({.dpi = reported}).dpi(), used);
    EXPECT_EQ(DeviceCompabilityTest({.dpi = std::nan("")}).dpi(), 160);
}

TEST(DeviceCompability, ReportsWhatItKnows) {
    Log log;
    DeviceCompabilityTest({.os = "Linux", .version = "AND", .screen = {960, 640}, .dpi = 96.5, .hasTls = true})
        .logReport();
    EXPECT_THAT(log.take(), AllOf(SizeIs(15), Contains("I Screen size: 960x640"), Contains("I Screen DPI: 96.5"),
                                  Contains("I is debugger?: false"), Contains("I Has TLS: true"),
                                  Contains("I Tuning scaling for device will be applied, scale=1")));
}

TEST(DeviceCompability, IosModelsAreToldApart) {
    struct {
        const char* model;
        const char* type;
        bool compatible;
    } const cases[] = {
        {"iPhone1,1", "iPhone1,1", false}, {"iPhone1,2", "iPhone1", false}, {"iPhone3,1", "iPhone3", true},
        {"iPhone14,2", "iPhone", true},    {"iPhone10,1", "iPhone", true},  {"iPad1,1", "iPad1", false},
        {"iPad3,4", "iPad3", true},        {"iPad13,1", "iPad", true},      {"iPod2,1", "iPod2,1", false},
        {"iPod4,1", "iPod4,1", false},     {"iPod9,1", "iPod", true},       {"Watch1,1", "iOS Unknown", true},
    };
    for (const auto& [model, type, compatible] : cases) {
        const DeviceCompabilityTest test(
            {.os = std::string("iPhone OS 15.1 ") + model, .version = "IOS 1", .screen = {1136, 640}});
        EXPECT_EQ(test.type(), type);
        EXPECT_EQ(test.compatible(), compatible) << model;
        EXPECT_EQ(test.scale(), 1);
    }
}

TEST(DeviceCompability, OtherDevicesAreDrawnAsTheyAre) {
    const DeviceCompabilityTest test({.os = "Linux", .version = "LNX 1", .screen = {1920, 1080}});
    EXPECT_EQ(test.type(), "unknown");
    EXPECT_TRUE(test.compatible());
    EXPECT_EQ(test.maxWidth(), 1920);
    EXPECT_FALSE(test.isTouchDevice());
}

} // namespace quintfell
