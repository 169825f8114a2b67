#pragma once

#include "core/events/signal.h"
#include "game/game_services.h"

#include <memory>

namespace quintfell {

class Promise;
class Remapper;
struct EnvironmentUserInfo;

// Leads the player through connecting the game with a social account. If more than one profile is valuable, it asks
// which one to keep. A new log-on or an error follows, so this happens at most once in a world.
class RemapManager {
public:
    // The arguments must outlive the manager.
    RemapManager(Remapper& remapper, IGameWindows& windows);

    // Continues a remap whose token arrived before this world was made.
    void start();

    void debug_initiateTransaction();

    // These count only the valuable profiles, in the order in which the player sees them.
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
