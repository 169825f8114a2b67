#pragma once

namespace quintfell {

class TypeFactory;

// These functions register the links that any layout can use.

// For constants, the error screen, the features of the web service, the player's switches and radio groups.
void registerDataLinks(TypeFactory& factory);

// For the flags, signals and stats of the game, and its current screen.
void registerGameLinks(TypeFactory& factory);

// For sizes and places that follow named sizes.
void registerLayoutLinks(TypeFactory& factory);

// For countdowns and delays.
void registerTimeLinks(TypeFactory& factory);

} // namespace quintfell
