/*
 * Shows one layer of a composite animation by passing each call either to a slot or to a movie.
 * The tags in the name decide between them in the constructor, and the choice stays fixed. Loaded
 * frames and slot changes both end in m_updated, which tells the owner that the content is
 * different.
 */
#include "display/animation/composite_animation_part.h"

#include "display/animation/animation.h"

#include <algorithm>

namespace quintfell {

// The text before the first "$" is no tag, so "hero$slot$add" gives "slot" and "add". Two "$" in a
// row give an empty tag.
static std::vector<std::string> tagsOf(std::string_view name) {
    std::vector<std::string> tags;
    for (std::size_t at = name.find('$'); at != std::string_view::npos; at = name.find('$')) {
        name.remove_prefix(at + 1);
        tags.emplace_back(name.substr(0, name.find('$')));
    }
    return tags;
}

CompositeAnimationPart::CompositeAnimationPart(std::string_view name, std::function<void()> updated)
    : m_tags(tagsOf(name)), m_frameLoader([this] { onFramesLoaded(); }) {
    if (hasTag("slot")) {
        m_slot = std::make_unique<CompositeAnimationSlot>(taggedBlendMode());
        m_slotListener = m_slot->setOnResUpdateCallBack([this] { m_updated.call(); });
    } else {
        m_frameLoader.load(name);
    }
    // Added last, so that a load which finishes within the constructor doesn't call an owner that
    // hasn't got the part yet.
    m_updated.add(std::move(updated)).keepForever();
}

bool CompositeAnimationPart::hasTag(std::string_view tag) const {
    return std::find(m_tags.begin(), m_tags.end(), tag) != m_tags.end();
}

// If several tags name a blend mode, the last one counts.
BlendMode CompositeAnimationPart::taggedBlendMode() const {
    BlendMode mode = BlendMode::AUTO;
    for (const std::string& tag : m_tags)
        if (tag == "add" || tag == "mult")
            mode = tag == "add" ? BlendMode::ADD : BlendMode::MULTIPLY;
    return mode;
}

// Uses the description's blend mode only if no tag names one.
void CompositeAnimationPart::onFramesLoaded() {
    const BlendMode tagged = taggedBlendMode();
    m_movie.setBlendMode(tagged == BlendMode::AUTO ? Animation::describedBlendMode(m_frameLoader.desc()) : tagged);
    m_movie.updateFrames(m_frameLoader.frames(), true);
    m_updated.call();
}

void CompositeAnimationPart::place(const Transform* placementOrNull) {
    node().setVisible(placementOrNull != nullptr);
    if (placementOrNull)
        node().setTransform(*placementOrNull);
}

void CompositeAnimationPart::applyColor(Color color) {
    if (m_slot)
        m_slot->applyColor(color);
    else
        m_movie.applyColor(color);
}

bool CompositeAnimationPart::needTick() const {
    // An empty slot reports a length of 1 and so needs no tick. The answer can change whenever the
    // content does.
    return (m_slot ? m_slot->getFramesLenght() : m_movie.getFramesLenght()) > 1;
}

void CompositeAnimationPart::tick() {
    if (m_slot)
        m_slot->tick();
    else
        m_movie.tick();
}

} // namespace quintfell
