#pragma once

#include "core/events/named_signals.h"
#include "core/scripts/juggler.h"
#include "game/home/home_globals.h"
#include "protocol/MsgConfig.pb.h"
#include "servermodel/config/gamec.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"
#include "tests/support/test_items.h"
#include "tests/support/test_resources.h"

#include <gtest/gtest.h>

namespace quintfell {

using Lines = std::vector<std::string>;

// Counts how often a signal is sent.
class Changes {
public:
    explicit Changes(IObservable& signal) : m_subscription(signal.addObserver([this] { ++m_count; })) {}

    int take() { return std::exchange(m_count, 0); }

private:
    int m_count = 0;
    Subscription m_subscription;
};

// A home without a world. The packed types 1 to 3 have a style.
class HomeTest : public testing::Test, private IGameWindows {
protected:
    HomeTest() {
        TestResources::description("style_goods", readYaml("{}"));
        TestResources::description("conf_collection_manager", readYaml(R"({buildResultWindow: window_result,
            ingredientBuildEffectSignalPrefix: piece, resultBuildEffectSignalPrefix: result,
            ingredientEffectPause: 2, resultEffectPrePause: 4, resultEffectPostPause: 1})"));
        log.take();
    }

    void configure(std::string_view yaml) {
        const auto config = testMessage<MsgConfig::SharedConfig>(yaml);
        for (int type = 1; type <= 3; ++type) {
            auto& entry = *config->add_style_map();
            entry.set_packed_type(type);
            entry.set_style("style_goods");
        }
        gamec.applySharedConfig(*config);
        home.applySharedConfig(*config);
    }

    std::shared_ptr<HomeCat> addCat(std::string_view yaml) {
        auto cat = items.make<HomeCat>(yaml, "{}", gamec);
        home.updateCat(*cat);
        return cat;
    }

    FakeClock clock;
    Log log;
    SentMessages sent;
    TestHome items;
    Juggler juggler;
    GameStatsList stats;
    NamedSignals signals;
    Gamec gamec;
    Lines windows;
    GameServices services{gamec, stats, signals, juggler, *this, nullptr};
    HomeGlobals home{services};

private:
    void open(std::string_view id, std::function<void()>, const Archive&) override { windows.emplace_back(id); }
    std::function<void()> openOverAll(std::string_view) override { return nullptr; }
};

} // namespace quintfell
