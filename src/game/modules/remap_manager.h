#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class Promise;
class Remapper;
class UIWindow;
struct EnvironmentUserInfo;

// Leads the player through tying the game to a social account. It asks which profile to keep only when more than one
// would be a pity to lose. A new log-on or an error follows, so it goes this way once in a world.
class RemapManager {
public:
    struct Windows {
        std::function<Ref<UIWindow>(std::string_view id)> showOverAll;
        std::function<void(std::string_view id)> open;
    };

    // The remapper outlives it.
    RemapManager(Remapper& remapper, Windows windows);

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
    Windows m_windows;
    std::shared_ptr<Promise> m_processOrNull;
    Subscription m_readiness;
};

} // namespace quintfell
