#include "world/cat/cat_player.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/random/random.h"

#include <utility>

namespace quintfell {

CatPlayer::CatPlayer(DisplayNode& canvas, AnimVariatorDesc variator, double skeletonScale, std::string_view species)
    : m_variator(std::move(variator)), m_animation(canvas, m_variator.defaultAnimation(), skeletonScale, species) {
    restartVariationTimer();
}

void CatPlayer::close() {
    m_closed = true;
    m_animation.detachFromParent();
    for (const Entry& entry : std::exchange(m_queue, {}))
        if (const auto* notification = std::get_if<Notification>(&entry))
            (*notification)();
}

void CatPlayer::tick() {
    if (m_closed)
        return;
    m_animation.tick();
    if (!m_animation.complete())
        return;
    if (isLocked() && m_queue.empty())
        m_animation.restart();
    else
        promote();
}

void CatPlayer::queue(std::string_view resId) {
    if (resId.empty())
        return Logger::warning("[CatPlayer][queue] empty animation -> ignore");
    if (m_shouldDisappear)
        Logger::warning("[CatPlayer][queue] should disappear");
    m_queue.emplace_back(std::string(resId));
    bump();
}

void CatPlayer::queueVec(std::span<const std::string> resIds) {
    const Ref<CatPlayer> self(*this);
    for (const std::string& resId : resIds)
        if (self)
            queue(resId);
}

void CatPlayer::addNotification(Notification notification) {
    if (m_closed)
        return notification();
    if (m_shouldDisappear)
        Logger::warning("[CatPlayer][addNotification] should disappear");
    m_queue.emplace_back(std::move(notification));
    bump();
}

void CatPlayer::unlock() {
    if (isLocked())
        --m_lockDepth;
    else
        Logger::warning("[CatPlayer] lock underflow");
    bump();
}

void CatPlayer::disappear() {
    m_shouldDisappear = true;
    if (m_playingQueue)
        return;
    m_animation.setVisible(false);
    m_hitAreaChanged.dispatch();
}

void CatPlayer::setDefaultVariator(const AnimVariatorDesc& variator) {
    if (variator == m_variator)
        return;
    m_variator = variator;
    restartVariationTimer();
    bump();
}

void CatPlayer::bump() {
    if (!m_playingQueue && !isLocked() && !m_closed)
        promote();
}

// Runs the notifications at the head of the queue, and goes on to the next animation.
void CatPlayer::promote() {
    while (!m_queue.empty() && std::holds_alternative<Notification>(m_queue.front())) {
        m_playingQueue = true;
        const Notification notification = std::get<Notification>(std::move(m_queue.front()));
        m_queue.pop_front();
        const Ref<CatPlayer> self(*this);
        notification();
        if (!self || m_closed)
            return;
    }
    if (m_queue.empty()) {
        idle();
    } else {
        m_playingQueue = true;
        m_animation.restart(std::get<std::string>(m_queue.front()));
        m_queue.pop_front();
    }
    m_hitAreaChanged.dispatch();
}

void CatPlayer::idle() {
    if (std::exchange(m_playingQueue, false))
        restartVariationTimer();
    const bool variationIsDue = m_variationTimer.finished();
    if (variationIsDue)
        restartVariationTimer();
    m_animation.update(variationIsDue ? m_variator.selectVariation() : m_variator.defaultAnimation());
    if (m_shouldDisappear)
        m_animation.setVisible(false);
}

void CatPlayer::restartVariationTimer() {
    if (m_variator.hasVariations())
        m_variationTimer.start(
            toInt32(RandomUtils::numberRange(m_variator.minIntervalMs(), m_variator.maxIntervalMs())));
    else
        m_variationTimer.stop();
}

} // namespace quintfell
