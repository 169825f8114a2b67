#pragma once

namespace quintfell {

class TypeFactory;

// Registers the actions that any layout can use: for windows, signals, the player's switches, the buttons of the error
// screen, radio groups, input fields, the console and analytics.
void registerGenericActions(TypeFactory& factory);

} // namespace quintfell
