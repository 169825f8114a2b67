#pragma once

namespace quintfell {

class TypeFactory;

// The controls that are tapped.
void registerButtonTypes(TypeFactory& factory);

} // namespace quintfell
