#pragma once

namespace quintfell {

class TypeFactory;

// Registers the controls that show a text or let the player enter one.
void registerLabelControls(TypeFactory& factory);

} // namespace quintfell
