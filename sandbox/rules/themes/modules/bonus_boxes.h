#pragma once

#include "sandbox/rules/turn.h"

namespace quintfell::rules {

// The present for a player whose home has just got a social account.
void thankForLinking(Turn& turn);

// In words alone.
void thankForInviting(Turn& turn);

} // namespace quintfell::rules
