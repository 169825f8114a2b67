#pragma once

namespace quintfell {

class TypeFactory;

// The controls, the link and the action that scroll lists, the behaviours of a drag, and the lists that need no game.
void registerScrollTypes(TypeFactory& factory);

} // namespace quintfell
