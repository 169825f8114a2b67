#pragma once

namespace quintfell {

class TypeFactory;

// Registers spacers, panels, and the groups that add a background, a mask or movements to their controls.
void registerContainerControls(TypeFactory& factory);

} // namespace quintfell
