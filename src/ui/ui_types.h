#pragma once

namespace quintfell {

class TypeFactory;

// Registers all types that a layout can use without a game: layouts, controls, links, actions, conditions, text sources
// and time formats. Also connects labels with the fonts in the options of the interface. Call this once, when the
// program starts.
void registerUITypes(TypeFactory& factory);

} // namespace quintfell
