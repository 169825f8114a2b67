/*
 * Loads a skeleton with its pictures, plays an animation on it and tells listeners when it ends. A
 * change of the resource leads through onResourceUpdated() and onAtlasUpdated() to build(), which
 * hands the loaded parts to the node and starts playing. From then on, tick() advances a main
 * track and a transition above it and writes both into the pose. Without a pose, the animation,
 * scale, skin and customizations are only stored for later.
 */
#include "display/skeleton/skeleton_animation.h"

#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "core/timers/fps.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

std::unique_ptr<SkeletonAnimation> SkeletonAnimation::create(std::string_view animationResId, bool cyclic) {
    const Archive desc = ResPackManager::getHandlerOrEmpty(animationResId).asArchive();
    return std::make_unique<SkeletonAnimation>(desc.getString("skeleton"), desc.getString("animation"), cyclic);
}

int SkeletonAnimation::framesNum(std::string_view animationResId) {
    return toInt32(ResPackManager::getHandlerOrEmpty(animationResId).asArchive().getNumber("duration") * FPS);
}

SkeletonAnimation::SkeletonAnimation(std::string_view resId, std::string_view animation, bool cyclic,
                                     std::string_view skin)
    : m_resource(ResPackManager::getHandlerOrEmpty(resId)), m_animation(animation), m_cyclic(cyclic), m_skin(skin) {
    m_resource.acquire(m_listener, [this] { onResourceUpdated(); });
}

void SkeletonAnimation::onResourceUpdated() {
    if (!m_resource.valid())
        return giveUp();
    if (!m_resource.available())
        return;
    const auto desc = m_resource.res<SkeletonAnimationDesc>();
    if (!desc) {
        Logger::error(concat("[SkeletonAnimation][reset][res is not SkeletonAnimationDesc][",
                             m_resource.debug_referenceName(), "]"));
        return giveUp();
    }
    m_comingSkeleton = desc->skeleton();
    m_comingAtlas = std::make_unique<SkeletonAtlas>(desc->regionResources(), [this] { onAtlasUpdated(); });
    // Pictures that were ready at once are noticed only by this call, because the atlas doesn't
    // call back within its constructor. A skeleton without pictures is built here too.
    onAtlasUpdated();
}

// The previous skeleton stays visible until all pictures of the new one have loaded.
void SkeletonAnimation::onAtlasUpdated() {
    // build() moves the coming atlas into the node, so null means that a picture of the skeleton
    // on show has changed. Then nothing has to be built.
    if (!m_comingAtlas)
        return notifyResUpdated();
    if (m_comingAtlas->failed())
        return giveUp();
    if (m_comingAtlas->ready())
        build();
}

// Gives up loading. A previous skeleton stays visible and continues.
void SkeletonAnimation::giveUp() {
    if (m_node.pose())
        return;
    m_complete = true;
    m_completion.call();
}

void SkeletonAnimation::build() {
    m_node.show(std::move(m_comingSkeleton), std::move(m_comingAtlas));
    if (!m_skin.empty())
        setSkin(m_skin);
    playFromStart();
}

void SkeletonAnimation::playFromStart() {
    m_complete = false;
    // The tracks point into the skeleton's data, which build() may just have replaced. All three
    // pointers must be renewed before anything uses them.
    m_track = {findAnimation(m_animation), m_cyclic};
    m_transition = {};
    m_afterTransition = nullptr;
    // The customizations must follow putAtRest(), which would undo them. applyTracks() then shows
    // tick 0 without waiting for tick().
    m_node.pose()->putAtRest();
    wearCustomizations();
    applyTracks();
    notifyResUpdated();
}

const SkeletonData::Animation* SkeletonAnimation::findAnimation(std::string_view name) const {
    const auto& animations = m_node.pose()->data().animations;
    const auto found = animations.find(name);
    if (found != animations.end())
        return &found->second;
    Logger::warning(concat("[SkeletonAnimation][", m_resource.debug_referenceName(), "] unknown animation: ", name));
    return nullptr;
}

bool SkeletonAnimation::Track::ended() const {
    // Ignores `cyclic`, so a repeating track counts as ended from the end of its first round on.
    // That is when listeners are told.
    return !animation || static_cast<double>(ticks) / FPS >= animation->duration;
}

void SkeletonAnimation::Track::apply(SkeletonPose& pose) const {
    if (!animation)
        return;
    const double time = static_cast<double>(ticks) / FPS;
    const double duration = animation->duration;
    // A cyclic track wraps: 5 s into an animation of 2 s gives 1 s. A duration of 0 is left out
    // because fmod() would return NaN. Without wrapping, the time runs on past the last key, whose
    // values Timeline::at() keeps returning.
    pose.apply(*animation, static_cast<float>(cyclic && duration > 0 ? std::fmod(time, duration) : time));
}

void SkeletonAnimation::applyTracks() {
    m_track.apply(*m_node.pose());
    // The transition comes second to lie on top, and place() last because it needs the finished
    // pose.
    m_transition.apply(*m_node.pose());
    m_node.place(m_scale);
}

void SkeletonAnimation::tick() {
    if (!m_node.pose())
        return;
    ++m_track.ticks;
    bool ended = m_track.ended();
    ++m_transition.ticks;
    // The second animation takes over the transition's track from tick 0. Clearing
    // m_afterTransition makes this happen once for each test_transit().
    if (m_afterTransition && m_transition.ended()) {
        ended = true;
        m_transition = {std::exchange(m_afterTransition, nullptr), true};
    }
    applyTracks();
    if (ended && !m_complete) {
        // The flag is set before the call, because a listener may restart the animation, which
        // clears the flag again.
        m_complete = true;
        m_completion.call();
    }
}

int SkeletonAnimation::getFramesLenght() const {
    return m_track.animation ? std::max(1, toInt32(m_track.animation->duration * FPS)) : 1;
}

void SkeletonAnimation::restart(Subscription& held, std::function<void()> completed) {
    // The old listeners are taken out first, so that the new one isn't called with them. If
    // loading has failed, tick() won't report an end, so the new one is called at once. The calls
    // come last, as a listener may call restart() again.
    Completion previous = std::move(m_completion);
    m_completion.add(held, std::move(completed));
    Completion atOnce;
    if (m_node.pose())
        playFromStart();
    else if (m_complete)
        atOnce = std::move(m_completion);
    previous.call();
    atOnce.call();
}

void SkeletonAnimation::setAnimation(std::string_view name, bool cyclic) {
    m_animation = name;
    m_cyclic = cyclic;
    if (m_node.pose())
        playFromStart();
}

void SkeletonAnimation::test_transit(std::string_view transition, std::string_view end) {
    if (!m_node.pose())
        return;
    // The main track runs on underneath. If `end` is unknown, there is no switch, and the
    // transition stays at its end until playFromStart() clears it.
    m_transition = {findAnimation(transition), false};
    m_afterTransition = findAnimation(end);
    applyTracks();
}

void SkeletonAnimation::applyColor(Color color) {
    m_node.setTint(Tint::fromColor(color));
}

void SkeletonAnimation::setSkeletonScale(double scale) {
    m_scale = scale;
    if (m_node.pose())
        m_node.place(scale);
}

void SkeletonAnimation::setSkin(std::string_view name) {
    m_skin = name;
    if (m_node.pose() && !m_node.pose()->setSkin(name))
        Logger::warning(concat("[SkeletonAnimation][", m_resource.debug_referenceName(), "] unknown skin: ", name));
}

void SkeletonAnimation::customize(const Value& customizations) {
    m_customizations = customizations;
    if (m_node.pose())
        wearCustomizations();
}

void SkeletonAnimation::wearCustomizations() {
    for (const auto& [slot, attachment] : m_customizations.map())
        if (!m_node.pose()->setAttachment(slot, attachment.text()))
            Logger::warning(concat("[SkeletonAnimation][", m_resource.debug_referenceName(), "] slot ", slot,
                                   " can't show ", attachment.text()));
}

Point SkeletonAnimation::getBonePosition(std::string_view bone, Point otherwise) const {
    const int index = m_node.pose() ? m_node.pose()->findBone(bone) : SkeletonData::NONE;
    if (index == SkeletonData::NONE)
        return otherwise;
    const Matrix& placement = m_node.pose()->placement(index);
    return {placement.tx, placement.ty};
}

Transform SkeletonAnimation::getBonePosAndScale(std::string_view slotName) const {
    const int slot = findSlot(slotName);
    // This also covers a skeleton that hasn't loaded, so the pose can be used without a check
    // below.
    if (slot == SkeletonData::NONE)
        return {};
    const SkeletonPose& pose = *m_node.pose();
    const int bone = pose.data().slots[static_cast<std::size_t>(slot)].bone;
    const Matrix& placement = pose.placement(bone);
    const Point scale = pose.scale(bone);
    return Transform::compose(placement.tx, placement.ty, 0, scale.x, scale.y, pose.tint(slot).alpha);
}

int SkeletonAnimation::findSlot(std::string_view name) const {
    return m_node.pose() ? m_node.pose()->findSlot(name) : SkeletonData::NONE;
}

void SkeletonAnimation::setToSlot(std::string_view slot, DisplayNode& content,
                                  const std::optional<Rectangle>& boundAndShift) {
    if (const int index = findSlot(slot); index != SkeletonData::NONE)
        m_node.setContent(index, content, boundAndShift);
}

void SkeletonAnimation::setFrameToSlot(std::string_view slot, const Frame& frame) {
    if (const int index = findSlot(slot); index != SkeletonData::NONE)
        m_node.setContent(index, frame);
}

std::string SkeletonAnimation::debug_resId() const {
    return concat(m_resource.debug_referenceName(), ":", m_animation);
}

} // namespace quintfell
