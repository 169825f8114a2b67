#pragma once

#include "core/random/random.h"
#include "core/stats/game_stats.h"
#include "core/timers/timers.h"
#include "resources/loaded_config.h"
#include "servermodel/users/user_description.h"

#include <memory>
#include <span>
#include <vector>

namespace quintfell {

class HomeGlobals;
class UserDispatcher;

// Shows the opponents on the map.
class IEnemyPins : public Referable {
public:
    virtual void updateEnemies(std::span<const Ref<UserDescription>> enemies) = 0;
    virtual void disposeEnemy(const UserDescription& enemy) = 0;
};

// The opponents on the map. If there are too few, it asks the server for more and fills the list up with bots.
class MatchingController {
public:
    MatchingController(UserDispatcher& users, std::shared_ptr<const GameStat> playerLevel, HomeGlobals& home);

    void showOn(IEnemyPins& pins) { m_pins = pins; }

    // Fires when loading starts and when it ends.
    IObservable& changed() { return m_changed; }
    bool isLoading() const { return m_isLoading; }

    // The opponents in the order of their arrival.
    const std::vector<Ref<UserDescription>>& enemyList() const { return m_enemies; }

    void tick();

    // Asks the server for opponents, unless a request is running or was just answered.
    void update();

    void applyResult(const MsgMatchingShared::MatchingResult& result);

    // An error begins no pause: if opponents are missing, the next frame asks again.
    void applyError();

    void attackEnemy(const UserDescription& enemy);

    // Removes an opponent whose home was raided.
    void disposeEnemy(UserId hostId);

private:
    struct Config {
        static Config read(const Archive& archive);

        int requestTimeout = 0;
        int updateThreshold = 0;
        int enemiesLimit = 0;
        double prefetchOnMatchesNum = 0;
    };

    bool isListed(UserId id) const;
    void tryAddOneBot();
    void endLoading();

    UserDispatcher& m_users;
    std::shared_ptr<const GameStat> m_playerLevel;
    HomeGlobals& m_home;
    LoadedConfig<Config> m_config;
    LCRandom m_botRandom;
    std::vector<Ref<UserDescription>> m_enemies;
    Ref<IEnemyPins> m_pins;
    Signal m_changed;
    bool m_isLoading = false;
    RealTimer m_requestTimeout;
    RealTimer m_updateThreshold;
};

} // namespace quintfell
