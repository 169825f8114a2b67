#include "game/map/matching_controller.h"

#include "core/events/events_queue.h"
#include "core/logger/logger.h"
#include "core/timers/clock.h"
#include "game/home/home_globals.h"
#include "network/network_events.h"
#include "protocol/MsgMatchingShared.pb.h"
#include "servermodel/config/game_options.h"
#include "servermodel/users/user_dispatcher.h"

#include <algorithm>

namespace quintfell {

MatchingController::Config MatchingController::Config::read(const Archive& archive) {
    return {archive.getInteger("requestTimeoutMillis"), archive.getInteger("updateThresholdMillis"),
            archive.getInteger("enemiesLimit"), archive.getNumber("prefetchOnMatchesNum")};
}

MatchingController::MatchingController(UserDispatcher& users, std::shared_ptr<const GameStat> playerLevel,
                                       HomeGlobals& home)
    : m_users(users),
      m_playerLevel(std::move(playerLevel)),
      m_home(home),
      m_config(GameOptions::MATCHING_CONFIG),
      m_botRandom(static_cast<std::uint32_t>(Clock::now())) {}

void MatchingController::tick() {
    if (m_requestTimeout.finished())
        endLoading();
    if (static_cast<double>(m_enemies.size()) < m_config->prefetchOnMatchesNum)
        update();
}

void MatchingController::update() {
    if (m_isLoading || m_updateThreshold.busy())
        return;
    MsgMatchingShared::MatchingRequest request;
    request.set_limit(m_config->enemiesLimit);
    postEvent<EvSendNetworkMessage>(std::move(request));
    m_requestTimeout.start(m_config->requestTimeout);
    m_isLoading = true;
    m_changed.dispatch();
}

void MatchingController::applyResult(const MsgMatchingShared::MatchingResult& result) {
    for (const UserId id : result.entries())
        if (!isListed(id))
            m_enemies.emplace_back(m_users.touchUser(id));
    for (auto missing = m_config->enemiesLimit - std::ssize(m_enemies); missing > 0; --missing)
        tryAddOneBot();
    m_updateThreshold.start(m_config->updateThreshold);
    if (m_pins)
        m_pins->updateEnemies(m_enemies);
    endLoading();
}

void MatchingController::applyError() {
    Logger::warning("[MatchingServiceState] got error");
    endLoading();
}

void MatchingController::attackEnemy(const UserDescription& enemy) {
    if (enemy.isBot())
        m_home.startBotRaid(enemy.id());
    else
        m_home.startRaid(enemy.id());
}

void MatchingController::disposeEnemy(UserId hostId) {
    const auto place = std::ranges::find(m_enemies, hostId, &UserDescription::id);
    if (place == m_enemies.end())
        return;
    const UserDescription& enemy = **place;
    m_enemies.erase(place);
    if (m_pins)
        m_pins->disposeEnemy(enemy);
}

bool MatchingController::isListed(UserId id) const {
    return std::ranges::find(m_enemies, id, &UserDescription::id) != m_enemies.end();
}

void MatchingController::tryAddOneBot() {
    constexpr int TRIES = 5;
    for (int tried = 0; tried < TRIES; ++tried)
        if (const UserId id = UserDispatcher::rollBotId(m_botRandom); !isListed(id))
            return m_enemies.push_back(m_users.touchBot(id, m_playerLevel->realValue()));
}

void MatchingController::endLoading() {
    m_isLoading = false;
    m_requestTimeout.stop();
    m_changed.dispatch();
}

} // namespace quintfell
