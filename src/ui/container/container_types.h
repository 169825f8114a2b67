#pragma once

namespace quintfell {

class TypeFactory;

// Spacers, panels, and the groups that add a look or a movement to what they hold.
void registerContainerControls(TypeFactory& factory);

} // namespace quintfell
