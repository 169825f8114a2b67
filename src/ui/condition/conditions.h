#pragma once

namespace quintfell {

class TypeFactory;

// Registers the conditions that need only the UIContext of the game.
void registerConditions(TypeFactory& factory);

} // namespace quintfell
