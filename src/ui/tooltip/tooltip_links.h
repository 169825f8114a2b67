#pragma once

namespace quintfell {

class TypeFactory;

// The links that give a control its tooltip, and the one by which the window of tooltips shows the current one.
void registerTooltipLinks(TypeFactory& factory);

} // namespace quintfell
