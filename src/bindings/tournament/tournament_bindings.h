/*
 * Declares the function that registers the tournament's links and actions.
 */
#pragma once

namespace quintfell {

class TypeFactory;

void registerTournamentBindings(TypeFactory& factory);

} // namespace quintfell
