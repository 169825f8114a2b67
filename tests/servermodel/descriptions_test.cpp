/*
 * Checks that descriptions may be asked for before their resources come and that later data
 * reaches them. The tests feed YAML in through TestResources and read it back through EarnablesLib
 * and GameOptions, which takes new lists in when readResources runs.
 */
#include "core/serialization/yaml.h"
#include "servermodel/config/descriptions.h"
#include "servermodel/config/game_options.h"
#include "tests/support/log.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {
namespace {

TEST(EarnablesLib, ADescriptionFillsInWhenItsResourceComes) {
    TestResources::pending("style_late");
    const EarnableDesc& desc = EarnablesLib::getDesc("style_late");
    EXPECT_EQ(desc.icon56, "");

    TestResources::description("style_late", readYaml("{priority: 2.7, icon56: fish56, anchor: Fish}"));
    EXPECT_EQ(desc.priority, 2);
    EXPECT_EQ(desc.icon56, "fish56");
    EXPECT_EQ(&EarnablesLib::getDesc("style_late"), &desc);

    // A new description replaces the old one whole: it names no anchor, so Fish does not stay.
    TestResources::description("style_late", readYaml("{icon56: other}"));
    EXPECT_EQ(desc.anchor, "");
}

TEST(GameOptions, TheLastListOfCatScalesHolds) {
    Log log;
    EXPECT_EQ(GameOptions::catScaleByLevel(3), 1);

    TestResources::description("conf_base_options", readYaml("{catScaleByLevel: [0.5, 1.1, 1.2]}"));
    TestResources::description("conf_region_options", readYaml("{other: 1}"));
    GameOptions::readResources();
    // A level outside the list takes the nearest end: 7 gives the last scale and -1 the first.
    for (const auto& [level, scale] : {std::pair{1, 1.1}, {7, 1.2}, {-1, 0.5}})
        EXPECT_EQ(GameOptions::catScaleByLevel(level), scale);

    TestResources::description("conf_platform_options", readYaml("{catScaleByLevel: [0.9]}"));
    GameOptions::readResources();
    EXPECT_EQ(GameOptions::catScaleByLevel(1), 0.9);
}

} // namespace
} // namespace quintfell
