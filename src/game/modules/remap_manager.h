#pragma once

#include "core/events/signal.h"
#include "game/game_services.h"

#include <memory>

namespace quintfell {

class Promise;
class Remapper;
struct EnvironmentUserInfo;

// Leads the player through tying the game to a social account. It asks which profile to keep only when more than one
// would be a pity to lose. A new log-on or an error follows, so it goes this way once in a world.
class RemapManager {
public:
    // Both outlive it.
    RemapManager(Remapper& remapper, IGameWindows& windows);

    // Takes up a remap whose token came before the world did.
    void start();

    void debug_initiateTransaction();

    // Both count only the valuable profiles, as the player sees them.
    const EnvironmentUserInfo* findValuableProfile(int index) const;
    void keepValuableProfile(int index);

private:
    void proceedRemapping();
    void chooseProfile();
    int placeAmongAll(const EnvironmentUserInfo& profile) const;

    Remapper& m_remapper;
    IGameWindows& m_windows;
    std::shared_ptr<Promise> m_processOrNull;
    Subscription m_readiness;
};

} // namespace quintfell
