#pragma once

namespace quintfell {

class TypeFactory;

// Registers the controls for taps.
void registerButtonTypes(TypeFactory& factory);

} // namespace quintfell
