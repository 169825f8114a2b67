#pragma once

namespace quintfell {

class TypeFactory;

// Registers every type that a layout can name without a game: layouts, controls, links, actions, conditions, sources of
// texts and formats of times. It also has labels find their fonts in the options of the interface. Once, when the
// program starts.
void registerUITypes(TypeFactory& factory);

} // namespace quintfell
