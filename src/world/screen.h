#pragma once

#include "core/math/geometry.h"
#include "core/scripts/command.h"
#include "ui/action/ui_action.h"

#include <memory>

namespace quintfell {

// A screen that fills the stage: the home, a raid, the map. The view builds each screen once, and ticks and resizes it
// whether it is shown or not.
class IScreen {
public:
    virtual ~IScreen() = default;

    virtual void activate() = 0;
    virtual void deactivate() = 0;
    virtual void tick() = 0;
    virtual void onResize(Size /*stage*/) {}
    virtual void showDebug(bool /*show*/) {}
    virtual BackButtonResult handleBackButton() = 0;

    // Returns a command that ends as soon as the screen may be left, or null if it can be left at any time.
    virtual std::shared_ptr<ICommand> waitUntilIdle() { return nullptr; }

    // Called when the world ends. Ends the screen's scripts, so that none of them goes on while windows and figures are
    // destroyed.
    virtual void close() {}
};

} // namespace quintfell
