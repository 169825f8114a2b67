#pragma once

namespace quintfell {

class TypeFactory;

// Registers the controls, the link and the action for scrolling lists, the behaviours of a drag, and the lists that
// don't need a game.
void registerScrollTypes(TypeFactory& factory);

} // namespace quintfell
