#pragma once

namespace quintfell {

class TypeFactory;

// The actions that any layout can use: windows, signals, the player's switches, the ways out of the error screen, radio
// groups, input fields, the console and analytics.
void registerGenericActions(TypeFactory& factory);

} // namespace quintfell
