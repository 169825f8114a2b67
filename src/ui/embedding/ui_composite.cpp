/*
 * Keeps one current animation, which is either the idle one or an effect. Updates replace the idle
 * choice or start the effect, and tick() advances the animation and decides what follows its end.
 * Each change goes through play(), which removes the old animation before it creates the next, so
 * the two never share the node.
 */
#include "ui/embedding/ui_composite.h"

#include "core/lifetime/bin.h"
#include "core/math/numbers.h"

namespace quintfell {

UIComposite::UIComposite(const Archive& archive)
    : UILeafBase(archive, 0xFFFF80),
      m_description(archive),
      cfg_effect{archive.getString("effect"), archive.getString("effectui")},
      cfg_removeWhenComplete(archive.getBool("removeWhenComplete")) {
    readIdle(archive);
}

Size UIComposite::measure() const {
    return m_current ? sizeOf(m_current->node().getBoundsInParent()) : Size{};
}

void UIComposite::show() {
    UILeafBase::show();
    if (m_current)
        m_current->restart();
}

void UIComposite::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* description = std::get_if<Value>(&data); description && description->isMap()) {
        readIdle(m_description.getArchive(*description));
    } else if (const auto* id = std::get_if<std::string>(&data)) {
        // The second part is cleared, so an earlier "compositeui" doesn't remain in the choice.
        m_idle = {*id, ""};
        onIdleChanged();
    } else if (std::holds_alternative<UIEffectRequest>(data) && !cfg_effect.empty()) {
        m_playsEffect = true;
        play(cfg_effect);
    }
}

void UIComposite::readIdle(const Archive& archive) {
    // Without a "transform" the previous one stays in use.
    if (archive.hasKey("transform"))
        m_transform = archive.getTransform("transform");
    m_idle = {archive.getString("composite"), archive.getString("compositeui")};
    onIdleChanged();
}

void UIComposite::onIdleChanged() {
    // The new choice is already stored, and tick() starts it when the effect has ended.
    if (m_playsEffect)
        return;
    play(m_idle);
    checkSize();
}

void UIComposite::tick() {
    if (!visible() || !m_current)
        return;
    m_current->tick();
    // Looks again, because the tick may have led to the removal of the animation.
    if (!m_current || !m_current->complete())
        return;
    // The end of an effect leads back to the idle animation, even with "removeWhenComplete". That
    // setting applies when the idle animation itself completes.
    if (std::exchange(m_playsEffect, false))
        play(m_idle);
    else if (cfg_removeWhenComplete)
        removeAnimation();
}

void UIComposite::play(const Choice& choice) {
    removeAnimation();
    if (choice.empty())
        return;
    // If both ids are given, the plain composite wins.
    m_current = choice.composite.empty()
                    ? std::make_unique<CompositeAnimationWithUI>(choice.withUI, m_description)
                    : std::make_unique<CompositeAnimationWithUI>(Archive(ValueMap{{"composite", choice.composite}}));
    m_current->setTransform(m_transform);
    for (const Archive& tint : m_description.getDescs("tint"))
        m_current->setColorByTag(toUInt32(tint.getNumber("color")), tint.getString("tag"));
    present(*m_current);
}

void UIComposite::removeAnimation() {
    // The member is empty before the old animation closes, so code that runs meanwhile finds no
    // animation.
    if (auto old = std::move(m_current)) {
        old->detachFromParent();
        old->close();
        Bin::put(std::move(old));
    }
}

void UIComposite::close() {
    UILeafBase::close();
    removeAnimation();
}

} // namespace quintfell
