#pragma once

#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

// A story in which the player is given something. A fresh home has 250 fish, 30 coins, 4 stars and one lucky box.
class BonusStory : public Playthrough {
protected:
    // Checks that the player has this amount on the server, and that the counter at the top shows it.
    void seeHeld(const char* goods, int amount, Here here = Here::current()) {
        see(Target(std::to_string(amount)).in("window_hud_home"), here);
        EXPECT_EQ(player().held(goods), amount) << "line " << here.line;
    }
};

} // namespace quintfell
