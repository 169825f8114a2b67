#pragma once

#include <set>

namespace quintfell::rules {

// Events that reach the player unasked, and open a window or take over the screen. A test enables only those that it
// needs.
enum class Surprise { INTRO, HINTS, DAILY_BONUS, BONUS_BOXES, GIFTS, OFFERS };

using Surprises = std::set<Surprise>;

inline const Surprises ALL_SURPRISES{Surprise::INTRO,       Surprise::HINTS, Surprise::DAILY_BONUS,
                                     Surprise::BONUS_BOXES, Surprise::GIFTS, Surprise::OFFERS};

} // namespace quintfell::rules
