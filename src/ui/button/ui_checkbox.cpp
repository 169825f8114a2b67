/*
 * Shows a flag through animations named by a style. A change plays a transition, which tick
 * replaces with the resting animation once it has completed, while a state for another id goes
 * straight to the resting one.
 */
#include "ui/button/ui_checkbox.h"

namespace quintfell {

UICheckbox::UICheckbox(const Archive& archive)
    : UIClickableBase(archive), m_style(archive.getDesc("style")), m_zone(archive.getRectangle("zone")) {
    element().setHitArea(m_zone);
}

void UICheckbox::update(const UIData& data) {
    const auto* box = std::get_if<UICheckboxState>(&data);
    if (!box)
        return UIClickableBase::update(data);
    // Must be compared before the next line overwrites the stored id.
    const bool isSameThing = m_logicId == box->logicId;
    m_logicId = box->logicId;
    // m_checked is empty at first and so differs from both true and false. The first state is
    // therefore shown whatever its value.
    if (std::exchange(m_checked, box->checked) != box->checked)
        isSameThing ? showChange() : showEnd();
}

void UICheckbox::tick() {
    if (m_isChanging && m_animation->complete())
        showEnd();
    if (m_animation)
        m_animation->tick();
}

void UICheckbox::arrangeImpl() {
    format().setMeasured({m_zone.width, m_zone.height});
}

void UICheckbox::showChange() {
    showAnimation(m_style.getString(*m_checked ? "checking" : "unChecking"));
    m_isChanging = true;
    // A style without a transition goes straight to the resting animation. This also keeps
    // m_isChanging false without an animation, which tick relies on.
    if (!m_animation)
        showEnd();
}

void UICheckbox::showEnd() {
    showAnimation(m_style.getString(*m_checked ? "checked" : "unChecked"));
    m_isChanging = false;
}

void UICheckbox::showAnimation(const std::string& resId) {
    m_animation = resId.empty() ? nullptr : std::make_unique<CompositeAnimation>(resId);
    if (m_animation)
        m_animation->attachTo(element().node());
}

} // namespace quintfell
