#pragma once

#include "sandbox/rules/turn.h"

namespace quintfell::rules {

// Adds a present for linking a social account.
void thankForLinking(Turn& turn);

// Adds a box that thanks the player for an invitation. It contains no goods.
void thankForInviting(Turn& turn);

} // namespace quintfell::rules
