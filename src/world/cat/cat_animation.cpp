#include "world/cat/cat_animation.h"

#include "core/math/numbers.h"
#include "display/skeleton/skeleton_animation.h"
#include "graphics/display_node_touch.h"
#include "sound/sound_system.h"
#include "world/cat/cat_animation_desc.h"

#include <algorithm>
#include <utility>

namespace quintfell {

CatAnimation::CatAnimation(DisplayNode& parent, std::string_view resId, double skeletonScale, std::string_view species)
    : m_species(species), m_scale(skeletonScale) {
    m_node.attachTo(parent);
    update(resId);
}

CatAnimation::~CatAnimation() = default;

int CatAnimation::defaultFramesNum(std::string_view resId) {
    const auto desc = CatAnimationLib::getDesc(resId);
    return std::max(SkeletonAnimation::framesNum(desc->animation.defaultValue()),
                    SkeletonAnimation::framesNum(desc->effect.defaultValue()));
}

int CatAnimation::vecFramesNum(std::span<const std::string> resIds) {
    int frames = 0;
    for (const std::string& resId : resIds)
        frames = wrappedSum(frames, defaultFramesNum(resId));
    return frames;
}

void CatAnimation::update(std::string_view resId) {
    switchTo(resId);
}

void CatAnimation::restart(std::string_view resId) {
    if (!switchTo(resId))
        restart();
}

// Returns whether this is a different animation.
bool CatAnimation::switchTo(std::string_view resId) {
    auto desc = CatAnimationLib::getDesc(resId, m_missing);
    if (desc == m_desc)
        return false;
    m_desc = std::move(desc);
    m_soundIsDue = true;
    rebuild();
    return true;
}

void CatAnimation::rebuild() {
    m_main = createLayer(m_desc->animation.select(m_species), m_desc->animationCyclic);
    m_effect = createLayer(m_desc->effect.select(m_species), m_desc->effectCyclic);
    if (m_main)
        m_main->customize(m_customizations);
}

std::unique_ptr<SkeletonAnimation> CatAnimation::createLayer(const std::string& resId, bool cyclic) {
    if (resId.empty())
        return nullptr;
    auto layer = SkeletonAnimation::create(resId, cyclic);
    layer->attachTo(m_node);
    layer->setSkeletonScale(m_scale);
    return layer;
}

void CatAnimation::restart() {
    m_soundIsDue = true;
    for (SkeletonAnimation* layer : {m_main.get(), m_effect.get()})
        if (layer)
            layer->restart();
}

// The sound starts at the first tick, because an animation may be made long before it is shown.
void CatAnimation::tick() {
    if (std::exchange(m_soundIsDue, false))
        playSound();
    for (SkeletonAnimation* layer : {m_main.get(), m_effect.get()})
        if (layer)
            layer->tick();
}

// Plays the sound only if the cat is visible, because the cats at home go on playing their animations during a raid.
void CatAnimation::playSound() const {
    if (!m_main || m_desc->sound.empty())
        return;
    for (const DisplayNode* node = &m_main->node(); node; node = node->parent())
        if (!node->visible())
            return;
    SoundSystem::play(m_desc->sound, {}, m_node.localToGlobal());
}

bool CatAnimation::complete() const {
    return (!m_main || m_main->complete()) && (!m_effect || m_effect->complete());
}

void CatAnimation::setSkeletonScale(double scale) {
    if (std::exchange(m_scale, scale) == scale)
        return;
    for (SkeletonAnimation* layer : {m_main.get(), m_effect.get()})
        if (layer)
            layer->setSkeletonScale(scale);
}

void CatAnimation::setSpecies(std::string_view species) {
    if (species == m_species)
        return;
    m_species = species;
    rebuild();
}

void CatAnimation::setVisible(bool visible) {
    if (m_main)
        m_main->setVisible(visible);
}

void CatAnimation::customize(const Value& customizations) {
    if (customizations == m_customizations)
        return;
    m_customizations = customizations;
    if (m_main)
        m_main->customize(customizations);
}

void CatAnimation::addHitAreaTo(DisplayNodeTouch& target) const {
    const Rectangle& area = m_desc->hitArea;
    target.addHitArea({area.x * m_scale, area.y * m_scale, area.width * m_scale, area.height * m_scale});
}

} // namespace quintfell
