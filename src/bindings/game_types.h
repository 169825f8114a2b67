#pragma once

namespace quintfell {

class TypeFactory;

// Registers all types of links, actions, conditions and controls that need the world.
void registerGameTypes(TypeFactory& factory);

} // namespace quintfell
