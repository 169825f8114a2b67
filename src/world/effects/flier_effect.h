#pragma once

#include "core/math/geometry.h"
#include "core/scripts/command.h"

#include <memory>
#include <string_view>

namespace quintfell {

class DisplayNode;
class UIContext;

// An icon that flies with a trail of particles to a named place of the interface: a key to its counter.
namespace FlierEffect {

// From a point of the stage, on a canvas that lies at the stage's origin: the view's effects node. When nothing carries
// the "anchor" of the configuration, nothing is started, the command isn't run either, and the answer is false.
bool tryStart(std::string_view configId, Point from, std::shared_ptr<ICommand> onArrival, UIContext& world,
              DisplayNode& canvas);

} // namespace FlierEffect

} // namespace quintfell
