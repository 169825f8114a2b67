#pragma once

#include <set>

namespace quintfell::rules {

// What comes to the player unasked, and opens a window or takes the screen. A test switches on only what it is about.
enum class Surprise { INTRO, HINTS, DAILY_BONUS, BONUS_BOXES, GIFTS, OFFERS };

using Surprises = std::set<Surprise>;

inline const Surprises ALL_SURPRISES{Surprise::INTRO,       Surprise::HINTS, Surprise::DAILY_BONUS,
                                     Surprise::BONUS_BOXES, Surprise::GIFTS, Surprise::OFFERS};

} // namespace quintfell::rules
