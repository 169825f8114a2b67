/*
 * Shows a film of pictures from a resource, moved along an optional track. When the frames are
 * loaded, applyDesc() hands them to the film and either goes straight to onContentReady() or first
 * waits for the track's resource, whose updates arrive in onTrackUpdated(). Until then tick()
 * holds the film still, so that film and track begin together. Every change of a placement goes
 * through place(), and every change of colour or blend mode through look().
 */
#include "display/animation/animation.h"

#include "core/math/numbers.h"
#include "core/random/random.h"
#include "resources/res_pack_manager.h"

#include <algorithm>

namespace quintfell {

Animation::Animation(std::string_view resId) : m_frameLoader([this] { onFramesLoaded(); }) {
    m_movie.attachTo(m_node);
    m_frameLoader.load(resId);
}

std::unique_ptr<Animation> Animation::create(const Archive& archive) {
    auto animation = std::make_unique<Animation>();
    animation->serialize(archive);
    return animation;
}

void Animation::serialize(const Archive& archive) {
    if (archive.hasKey("color"))
        applyColor(toUInt32(archive.getNumber("color")));
    switchResource(archive.getString("resource"));
}

void Animation::switchResource(std::string_view resId) {
    m_complete = false;
    if (basedOnSameResource(resId)) {
        // No load begins here, so m_ready keeps its value; nothing would set it again afterwards.
        m_movie.resetComplete();
        m_track.completeAgain();
        return;
    }
    m_ready = false;
    m_frameLoader.load(resId);
}

void Animation::setDesc(const Archive& desc) {
    // An equal description is skipped, because applying it would drop the track and reset the
    // completion of the film.
    if (desc != m_desc && m_frameLoader.ready())
        applyDesc(desc);
}

// The previous resource stays visible until this call.
void Animation::onFramesLoaded() {
    applyDesc(m_frameLoader.desc());
}

void Animation::applyDesc(const Archive& desc) {
    m_desc = desc;
    // "scale" stands in for whichever of "scaleX" and "scaleY" is missing: a "scale" of 2 with a
    // "scaleX" of 3 gives 3 across and 2 down.
    const double scale = desc.getNumber("scale", 1);
    m_descTransform = Transform::compose(desc.getNumber("dx"), desc.getNumber("dy"), desc.getNumber("rotation"),
                                         desc.getNumber("scaleX", scale), desc.getNumber("scaleY", scale),
                                         desc.getNumber("alpha", 1));
    m_movie.updateFrames(m_frameLoader.frames(), desc.getBool("cyclic", true));
    m_movie.resetComplete();
    look();

    m_track = {};
    m_trackListener.end();
    m_awaitsTrack = desc.hasKey("distortion");
    if (!m_awaitsTrack)
        return onContentReady();
    place();
    IResHandler& resource = ResPackManager::getHandlerOrEmpty(desc.getString("distortion"));
    // Set before acquire(), as m_awaitsTrack is, so that onTrackUpdated() finds both even if it is
    // called at once.
    m_trackResource = &resource;
    resource.acquire(m_trackListener, [this] { onTrackUpdated(); });
}

// If the track can't be loaded, the animation has none. If only a reload fails, the old track stays.
void Animation::onTrackUpdated() {
    const bool failed = !m_trackResource->valid();
    // While the resource is neither available nor failed, nothing changes and tick() goes on
    // waiting.
    if (!m_trackResource->available() && !(failed && m_awaitsTrack))
        return;
    m_track = TransformMovie(m_trackResource->res<CompositeAnimationDesc>(), m_desc.getInteger("distortionLayer"),
                             m_desc.getBool("cyclic", true));
    m_movie.resetComplete();
    m_awaitsTrack = false;
    onContentReady();
}

void Animation::onContentReady() {
    m_ready = true;
    place();
    notifyResUpdated();
}

BlendMode Animation::describedBlendMode(const Archive& desc) {
    // If a description sets both flags, ADD counts.
    if (desc.getBool("useBlendModeAdd"))
        return BlendMode::ADD;
    return desc.getBool("useBlendModeMult") ? BlendMode::MULTIPLY : BlendMode::AUTO;
}

// Must run after each change of m_color, m_blendMode or m_desc, because the film learns of them
// only here.
void Animation::look() {
    m_movie.applyColor(m_color.value_or(toUInt32(m_desc.getNumber("color", WHITE))));
    m_movie.setBlendMode(m_blendMode.value_or(describedBlendMode(m_desc)));
}

void Animation::applyColor(Color color) {
    m_color = color;
    look();
}

void Animation::applyBlendMode(BlendMode mode) {
    m_blendMode = mode;
    look();
}

void Animation::setTransform(const Transform& transform) {
    m_transform = transform;
    place();
}

// Combines the placements of the description, of the track and of the owner, in this order. The picture is hidden while
// the track is.
void Animation::place() {
    const Transform* track = m_track.transformOrNull();
    m_movie.setVisible(track != nullptr);
    if (track)
        m_movie.setTransform(Transform(m_descTransform).concat(*track).concat(m_transform));
}

Rectangle Animation::bounds() const {
    return originalBounds().empty() ? Rectangle() : m_movie.getTransform().calculateBound(originalBounds());
}

void Animation::tick() {
    if (!m_awaitsTrack) {
        m_movie.tick();
        if (m_track.getFramesLenght() > 0) {
            m_track.tick();
            place();
        }
    }
    // Nothing here clears m_complete, so a cyclic film stays complete after its first round until
    // switchResource() is called. Without available frames, the track isn't waited for.
    if (m_ready && m_movie.complete() && (m_track.complete() || !m_frameLoader.available()))
        m_complete = true;
}

int Animation::getFramesLenght() const {
    return std::max(m_movie.getFramesLenght(), m_track.getFramesLenght());
}

void Animation::randomize() {
    // One generator serves all animations, so each call draws the next number. With a generator of
    // its own, every animation would start from the same seed.
    static LCRandom random(13);
    if (!m_frameLoader.available() || m_awaitsTrack)
        return;
    const std::uint32_t seed = random.random();
    m_movie.randomize(seed);
    m_track.randomize(seed);
    place();
}

} // namespace quintfell
