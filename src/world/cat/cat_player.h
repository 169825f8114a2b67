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

// A cat as widgets and screens own it. Left alone, it idles as its variator says; what is queued plays over that, one
// animation after the other, with notifications in between. While it is locked its last animation repeats, which is how
// a cat waits for the server.
//
// Notifications run inside tick(), queue(), addNotification(), unlock(), setDefaultVariator() and close(). They may do
// anything to the player, also close or destroy it.
class CatPlayer : public Referable {
public:
    using Notification = std::function<void()>;

    CatPlayer(DisplayNode& canvas, AnimVariatorDesc variator, double skeletonScale, std::string_view species);

    // Takes the cat away and runs the notifications that still wait, so that nobody waits for ever; later ones run at
    // once. The destructor runs none.
    void close();

    void tick();

    // Both cut the idling of an unlocked cat short. Otherwise they wait for the end of the animation that plays.
    void queue(std::string_view resId);
    void addNotification(Notification notification);
    void queueVec(std::span<const std::string> resIds);

    void lock() { ++m_lockDepth; }
    void unlock();
    bool isLocked() const { return m_lockDepth > 0; }

    // The cat is hidden for good once its queue has played out.
    void disappear();

    // One that equals the present one changes nothing.
    void setDefaultVariator(const AnimVariatorDesc& variator);

    void setSpecies(std::string_view species) { m_animation.setSpecies(species); }
    double skeletonScale() const { return m_animation.skeletonScale(); }
    void setSkeletonScale(double scale) { m_animation.setSkeletonScale(scale); }
    void customize(const Value& customizations) { m_animation.customize(customizations); }

    // An idle cat fires it in every frame.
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
