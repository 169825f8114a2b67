#pragma once

#include "core/events/flags.h"
#include "core/observable/int_lock.h"
#include "core/scripts/juggler.h"
#include "core/stats/game_stats.h"
#include "graphics/node_anchors.h"
#include "ui/ui_context.h"

namespace quintfell {

// The part of the game that windows use. The test can access all of it.
struct TestGame final : UIContext {
    GameStatsList& statsList() override { return stats; }
    NamedSignals& signals() override { return namedSignals; }
    Flags& flags() override { return namedFlags; }
    Juggler& juggler() override { return frameItems; }
    NodeAnchors& anchors() override { return nodeAnchors; }
    NodeAnchorsGroup* anchorsGroup(std::string_view name) override { return name == "homefield" ? &home : nullptr; }
    std::string_view currentScreen() const override { return screen; }
    IObservable& screenChanged() override { return screenSignal; }
    IntLock& screenTransitionLock() override { return transition; }
    bool fullScreen() const override { return isFullScreen; }
    void toggleFullScreen() override { isFullScreen = !isFullScreen; }
    bool cheatsAllowed() const override { return mayCheat; }

    GameStatsList stats;
    NamedSignals namedSignals;
    Flags namedFlags{namedSignals};
    Juggler frameItems;
    NodeAnchors nodeAnchors;
    NodeAnchorsGroup home{nodeAnchors};
    std::string screen = "home";
    Signal screenSignal;
    IntLock transition{"transition"};
    bool isFullScreen = false;
    bool mayCheat = false;
};

} // namespace quintfell
