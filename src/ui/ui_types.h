#pragma once

namespace quintfell {

class TypeFactory;

// Registers all types of this library that a description can name: layouts, controls, links, actions, conditions, text
// sources and time formats. Also connects labels with the fonts in the options of the interface. Call this once, when
// the program starts.
void registerUITypes(TypeFactory& factory);

} // namespace quintfell
