#pragma once

namespace quintfell {

class TypeFactory;

// Makes known every link, action, condition and control that needs the world.
void registerGameTypes(TypeFactory& factory);

} // namespace quintfell
