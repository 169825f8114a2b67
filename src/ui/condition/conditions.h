#pragma once

namespace quintfell {

class TypeFactory;

// The group "condition/", as far as it needs no more of a game than the interface knows.
void registerConditions(TypeFactory& factory);

} // namespace quintfell
