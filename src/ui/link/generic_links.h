#pragma once

namespace quintfell {

class TypeFactory;

// The links that any layout can use, by theme.

// Constants, the error on the screen, what the device and the web service offer, radio groups.
void registerDataLinks(TypeFactory& factory);

// Flags, signals, stats and the screen of the game that runs.
void registerGameLinks(TypeFactory& factory);

// Sizes and places that follow named sizes.
void registerLayoutLinks(TypeFactory& factory);

// Countdowns and delays.
void registerTimeLinks(TypeFactory& factory);

} // namespace quintfell
