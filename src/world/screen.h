#pragma once

#include "core/math/geometry.h"
#include "core/scripts/command.h"
#include "ui/action/ui_action.h"

#include <memory>

namespace quintfell {

// One of the things that can fill the stage: the home, a raid, the map. Each is built once with the view, and is ticked
// and resized whether it is shown or not.
class IScreen {
public:
    virtual ~IScreen() = default;

    virtual void activate() = 0;
    virtual void deactivate() = 0;
    virtual void tick() = 0;
    virtual void onResize(Size /*stage*/) {}
    virtual void showDebug(bool /*show*/) {}
    virtual BackButtonResult handleBackButton() = 0;

    // What has to be over before the screen may be left; none when it can be left at any time.
    virtual std::shared_ptr<ICommand> waitUntilIdle() { return nullptr; }

    // The world ends: the screen ends its scripts, so that nothing goes on when its windows and figures go.
    virtual void close() {}
};

} // namespace quintfell
