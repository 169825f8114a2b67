#pragma once

#include "core/math/geometry.h"
#include "core/scripts/command.h"

#include <memory>
#include <string_view>

namespace quintfell {

class DisplayNode;
class UIContext;

// An icon that flies with a trail of particles to a named place of the interface, such as a key to its counter.
namespace FlierEffect {

// Starts a flight from a point of the stage, and runs the command on arrival. The canvas must lie at the stage's
// origin, as the view's effects node does. Returns false if no node has the name that the configuration gives as
// "anchor". Then nothing is started, and the command isn't run either.
bool tryStart(std::string_view configId, Point from, std::shared_ptr<ICommand> onArrival, UIContext& world,
              DisplayNode& canvas);

} // namespace FlierEffect

} // namespace quintfell
