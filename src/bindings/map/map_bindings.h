/*
 * Declares the functions that register the map and boss bindings.
 */
#pragma once

namespace quintfell {

class TypeFactory;

void registerMapBindings(TypeFactory& factory);
void registerBossBindings(TypeFactory& factory);

} // namespace quintfell
