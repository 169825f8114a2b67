/*
 * Plays a film whose parts are placed anew in each frame by a description from a resource.
 * Whenever the resource becomes available, onResourceUpdated() replaces the parts; from then on,
 * tick() chooses the next frame, places the parts and ticks those that need it. m_parts owns the
 * parts and m_movingParts only points to some of them, so the second list must be renewed with the
 * first. Listeners and completions may destroy or restart the animation, which is why several
 * methods settle their state first and keep what they still need in local variables.
 */
#include "display/animation/composite_animation.h"

#include "core/logger/logger.h"
#include "core/random/random.h"
#include "core/text/concat.h"
#include "core/timers/timers.h"
#include "display/animation/animation.h"
#include "display/animation/composite_animation_desc.h"
#include "resources/res_pack_manager.h"

#include <algorithm>

namespace quintfell {

namespace {

// The parts must already be built, because each tag is looked up just once, here. A tag whose
// first part isn't a slot is logged as not found too.
void fillSlots(const CompositeAnimation& composite, std::string_view resId,
               const std::map<std::string, std::string>& animations) {
    for (const auto& [tag, animation] : animations)
        if (CompositeAnimationSlot* slot = composite.getOneSlotOrNullByTag(tag))
            slot->attach(std::make_unique<Animation>(animation));
        else
            Logger::error(concat("[CompositeAnimation][createWithAnimations][slot not found: ", tag,
                                 " for animation: ", resId, "]"));
}

} // namespace

CompositeAnimation::CompositeAnimation(std::string_view resId, bool randomizeStart)
    : m_resource(ResPackManager::getHandlerOrEmpty(resId)), m_randomizeStart(randomizeStart) {
    m_resource.acquire(m_listener, [this] { onResourceUpdated(); });
}

CompositeAnimation::CompositeAnimation(std::string_view resId, Subscription& held, std::function<void()> completed,
                                       bool randomizeStart)
    : m_resource(ResPackManager::getHandlerOrEmpty(resId)), m_randomizeStart(randomizeStart) {
    // Comes before acquire(), because a resource without frames completes in onResourceUpdated(),
    // which takes the completion from m_completion.
    m_completion.add(held, std::move(completed));
    m_resource.acquire(m_listener, [this] { onResourceUpdated(); });
}

std::unique_ptr<CompositeAnimation>
CompositeAnimation::createWithAnimations(std::string_view resId, const std::map<std::string, std::string>& animations,
                                         bool randomizeStart) {
    auto composite = std::make_unique<CompositeAnimation>(resId, randomizeStart);
    fillSlots(*composite, resId, animations);
    return composite;
}

std::unique_ptr<CompositeAnimation>
CompositeAnimation::createWithAnimations(std::string_view resId, const std::map<std::string, std::string>& animations,
                                         Subscription& held, std::function<void()> completed, bool randomizeStart) {
    auto composite = std::make_unique<CompositeAnimation>(resId, held, std::move(completed), randomizeStart);
    fillSlots(*composite, resId, animations);
    return composite;
}

void CompositeAnimation::onResourceUpdated() {
    if (!m_resource.available())
        return;
    m_desc = m_resource.res<CompositeAnimationDesc>();
    // A resource of the wrong kind leaves m_desc null. The method still goes on: the old parts
    // disappear, framesNum() is 0 and the completion is called, so nobody waits for a film that
    // can't play.
    if (!m_desc)
        Logger::error(concat("[CompositeAnimation][reset][res is not CompositeAnimationDesc][",
                             m_resource.debug_referenceName(), "]"));
    // The listeners of m_partsBuilt may destroy this animation. The reference is then empty, and
    // no member may be touched any more.
    const Ref<DisplayNode> alive(m_canvas);
    replaceParts();
    if (!alive)
        return;

    // Held outside the object, because notifyResUpdated() may destroy the animation before the
    // completion is called.
    Completion ended;
    if (framesNum() == 0) {
        m_complete = true;
        ended = std::move(m_completion);
    }
    notifyResUpdated();
    ended.call();
}

void CompositeAnimation::replaceParts() {
    // Keeps the old parts alive until the listeners of m_partsBuilt have run, so that a pointer to
    // an old slot isn't left dangling before its user can fetch the new one.
    const auto earlier = std::exchange(m_parts, {});
    m_canvas.clear();
    build();
    m_partsBuilt.dispatch();
}

void CompositeAnimation::build() {
    // These pointers lead to the old parts, which are about to be destroyed.
    m_movingParts.clear();
    m_frame = 0;
    if (!m_desc)
        return;
    for (const std::string& name : m_desc->parts()) {
        m_parts.push_back(std::make_unique<CompositeAnimationPart>(name, [this] { onPartUpdated(); }));
        m_parts.back()->node().attachTo(m_canvas);
        m_parts.back()->applyColor(m_color);
    }
    // Comes after the general colour, which would otherwise cover the colours of the tags.
    for (const auto& [tag, color] : m_tagColors)
        colorParts(color, tag);
    findMovingParts();
    applyFrame();

    static LCRandom random(11);
    // Real ticks are used instead of a jump in m_frame, so that the content of the parts advances
    // as well. The upper bound is half the film, 20 for 40 frames, so these ticks don't reach the
    // end and complete nothing.
    if (m_randomizeStart || m_resource.asArchive().getBool("randomizeStart"))
        for (int skipped = random.range32(0, framesNum() / 2); skipped > 0; --skipped)
            tick();
}

int CompositeAnimation::framesNum() const {
    return m_desc ? m_desc->totalFrames() : 0;
}

void CompositeAnimation::onPartUpdated() {
    // An update may change what needTick() returns, so the list is made anew.
    findMovingParts();
    notifyResUpdated();
}

void CompositeAnimation::findMovingParts() {
    m_movingParts.clear();
    for (const auto& part : m_parts)
        if (part->needTick())
            m_movingParts.push_back(part.get());
}

void CompositeAnimation::applyFrame() {
    // m_desc needs no check, because there are no parts without it. The index in m_parts is also
    // the part's index in the description, so build() must keep that order.
    for (std::size_t i = 0; i < m_parts.size(); ++i)
        m_parts[i]->place(m_desc->transformOrNull(m_frame, static_cast<int>(i)));
    if (m_isTraced)
        debug_trace("applyFrame");
}

// Updates its own state before it ticks the slots, because their content may destroy, reload or restart this animation.
void CompositeAnimation::tick() {
    const bool cyclic = m_desc && m_desc->cyclic();
    // A cyclic film goes on after completing, since m_complete then only tells that its end was
    // reached once.
    if (m_complete && !(cyclic && framesNum() > 0)) {
        if (m_isTraced)
            debug_trace("tick (complete)");
        return;
    }
    // With 3 frames, two ticks lead from frame 0 to frame 2. On the third, a cyclic film returns
    // to 0 and any other stays on 2.
    const bool ended = m_frame + 1 >= framesNum();
    if (m_isTraced)
        debug_trace(concat("promoteFrame (", ended, ")"));
    if (!ended)
        ++m_frame;
    else if (cyclic)
        m_frame = 0;
    applyFrame();
    // Taken out before the slots tick. If their content calls restart(), the new completion goes
    // to m_completion and this tick doesn't call it.
    Completion over;
    if (ended && !m_complete) {
        m_complete = true;
        over = std::move(m_completion);
    }

    const Ref<DisplayNode> alive(m_canvas);
    // Counts by index, because the content of a slot may change m_movingParts during the loop and
    // make iterators invalid. At the end of a film that isn't cyclic, the parts don't tick.
    for (std::size_t i = 0; (cyclic || !ended) && i < m_movingParts.size(); ++i) {
        m_movingParts[i]->tick();
        if (!alive)
            return;
    }
    over.call();
}

void CompositeAnimation::stop() {
    // Set before the call, so that the completion finds the animation complete and may restart it.
    m_complete = true;
    m_completion.call();
}

void CompositeAnimation::restart(Subscription& held, std::function<void()> completed) {
    // The earlier completion is called rather than dropped, but only after the new state is
    // settled, because it may restart or destroy this animation. Without frames, the new one
    // follows at once.
    Completion previous = std::move(m_completion);
    m_completion.add(held, std::move(completed));
    m_frame = 0;
    applyFrame();
    m_complete = framesNum() == 0;
    Completion atOnce;
    if (m_complete)
        atOnce = std::move(m_completion);
    previous.call();
    atOnce.call();
}

int CompositeAnimation::getFramesLenght() const {
    return std::max(1, framesNum());
}

void CompositeAnimation::applyColor(Color color) {
    m_color = color;
    // Otherwise build() would bring back the old colours of the tags after a reload.
    m_tagColors.clear();
    for (const auto& part : m_parts)
        part->applyColor(color);
}

void CompositeAnimation::setColorByTag(Color color, std::string_view tag) {
    // Remembered for parts that build() makes later, so a colour may be set before the resource is
    // loaded.
    m_tagColors.insert_or_assign(std::string(tag), color);
    colorParts(color, tag);
}

void CompositeAnimation::colorParts(Color color, std::string_view tag) {
    for (const auto& part : m_parts)
        if (part->hasTag(tag))
            part->applyColor(color);
}

std::vector<CompositeAnimationSlot*> CompositeAnimation::getSlotsOrNullByTag(std::string_view tag) const {
    std::vector<CompositeAnimationSlot*> slots;
    for (const auto& part : m_parts) {
        if (!part->hasTag(tag))
            continue;
        if (part->slotOrNull())
            slots.push_back(part->slotOrNull());
        else
            Logger::warning("[CompositeAnimation][getSlotsOrNullByTag] It's not a slot");
    }
    return slots;
}

CompositeAnimationSlot* CompositeAnimation::getOneSlotOrNullByTag(std::string_view tag) const {
    // Only the first part with the tag counts. If it isn't a slot, the result is null even if a
    // later one is.
    const auto found =
        std::find_if(m_parts.begin(), m_parts.end(), [tag](const auto& part) { return part->hasTag(tag); });
    return found == m_parts.end() ? nullptr : (*found)->slotOrNull();
}

bool CompositeAnimation::basedOnSameResource(std::string_view resId) const {
    // Compares addresses, so this relies on the manager returning the same handler for the same
    // resource.
    return &ResPackManager::getHandlerOrEmpty(resId) == &m_resource;
}

Point CompositeAnimation::currentCoordsByIndex(int part) const {
    const Point place{m_canvas.x(), m_canvas.y()};
    return m_desc ? m_desc->offsetPointByFrameIndex(place, m_frame, part) : place;
}

std::string CompositeAnimation::toString() const {
    return concat("resource: ", debugName(), ", framesNum: ", framesNum(), ", elementsNum: ", m_parts.size());
}

void CompositeAnimation::set_debugTrace(bool on) {
    m_isTraced = on;
    if (on)
        debug_trace("enable");
}

void CompositeAnimation::debug_trace(std::string_view text) const {
    // Frames count from 0, so a film of 40 frames starts as "0/39" and one without frames shows
    // "0/-1".
    std::string line = concat(FrameTimer::globalTimer().time(), " ", debugName(), " ", text, " ", m_frame, "/",
                              framesNum() - 1, " (", m_complete, ")");
    for (const auto& part : m_parts)
        for (const std::string& tag : part->tags())
            if (part->slotOrNull() && tag != "slot")
                line += concat("\n  ", tag, ": ", part->slotOrNull()->debug_trace());
    Logger::trace(line);
}

std::string CompositeAnimation::debugName() const {
    return m_resource.debug_referenceName();
}

} // namespace quintfell
