/*
 * Checks that a ConfigLoader fills its owner when constructed and again whenever the description
 * it follows changes.
 */
#include "resources/config_loader.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {

class Timing final : public ISerializable {
public:
    explicit Timing(std::string_view id) : m_loader(id, *this, false, Archive().with("^unit", 10)) {}

    void serialize(const Archive& archive) override {
        period = archive.getInteger("period", 1) * static_cast<int>(archive.getContextValue("^unit").number());
    }

    // Must stay above the loader, whose constructor already calls serialize; initialised later,
    // the 0 would overwrite the result.
    int period = 0;
    ConfigLoader m_loader;
};

TEST(ConfigLoader, ReadsWhatIsThereAndEveryReload) {
    TestResources::description("conf_a", ValueMap{{"period", 5}});
    TestResources::description("conf_b", ValueMap{{"period", 7}});
    EXPECT_EQ(Timing("").period, 10);

    Timing timing("conf_a");
    EXPECT_EQ(timing.period, 50);
    int updates = 0;
    const Subscription observer = timing.m_loader.updated().addObserver([&] { ++updates; });
    TestResources::description("conf_a", ValueMap{{"period", 6}});
    EXPECT_EQ(timing.period, 60);
    // Naming the same description again is no update.
    timing.m_loader.update("conf_a");
    EXPECT_EQ(updates, 1);

    // From here on only conf_b counts: 7 * 10 gives 70, and the change of conf_a isn't noticed.
    timing.m_loader.update("conf_b");
    TestResources::description("conf_a", ValueMap{{"period", 8}});
    EXPECT_EQ(timing.period, 70);
    EXPECT_EQ(updates, 2);
}

} // namespace quintfell
