#pragma once

namespace quintfell {

class TypeFactory;

// Registers the links that give a control its tooltip, and the link with which the tooltip window shows the current
// one.
void registerTooltipLinks(TypeFactory& factory);

} // namespace quintfell
