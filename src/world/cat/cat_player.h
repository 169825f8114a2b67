#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"
#include "core/timers/timers.h"
#include "world/cat/anim_variator_desc.h"
#include "world/cat/cat_animation.h"

#include <functional>
#include <list>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace quintfell {

// Plays the animations of a cat for a widget or a screen. While nothing is queued, the cat idles as its variator
// describes. Queued animations play one after the other, with notifications in between. While the CatPlayer is locked,
// its last animation repeats, which is how a cat waits for the server.
//
// Notifications run inside tick(), queue(), addNotification(), unlock(), setDefaultVariator() and close(). They may do
// anything to the CatPlayer, even close or destroy it.
class CatPlayer : public Referable {
public:
    using Notification = std::function<void()>;

    CatPlayer(DisplayNode& canvas, AnimVariatorDesc variator, double skeletonScale, std::string_view species);

    // Removes the cat from the screen and runs the notifications that still wait, so that nobody waits for ever. Later
    // notifications run at once. The destructor runs none.
    void close();

    void tick();

    // These functions add to the queue. An unlocked idle cat goes on with the queue at once; otherwise the current
    // animation plays to its end first.
    void queue(std::string_view resId);
    void addNotification(Notification notification);
    void queueVec(std::span<const std::string> resIds);

    void lock() { ++m_lockDepth; }
    void unlock();
    bool isLocked() const { return m_lockDepth > 0; }

    // Hides the cat for good once all queued animations have played.
    void disappear();

    // Changes how the cat idles. Does nothing if the variator is equal to the current one.
    void setDefaultVariator(const AnimVariatorDesc& variator);

    void setSpecies(std::string_view species) { m_animation.setSpecies(species); }
    double skeletonScale() const { return m_animation.skeletonScale(); }
    void setSkeletonScale(double scale) { m_animation.setSkeletonScale(scale); }
    void customize(const Value& customizations) { m_animation.customize(customizations); }

    // Fires when the hit area may have changed, except by a new scale. For an idle cat, that is in many frames.
    IObservable& hitAreaChanged() { return m_hitAreaChanged; }
    void addHitAreaTo(DisplayNodeTouch& target) const { m_animation.addHitAreaTo(target); }

private:
    using Entry = std::variant<std::string, Notification>;

    void bump();
    void promote();
    void idle();
    void restartVariationTimer();

    AnimVariatorDesc m_variator;
    CatAnimation m_animation;
    std::list<Entry> m_queue;
    RealTimer m_variationTimer;
    int m_lockDepth = 0;
    bool m_playingQueue = false;
    bool m_shouldDisappear = false;
    bool m_closed = false;
    Signal m_hitAreaChanged;
};

} // namespace quintfell
