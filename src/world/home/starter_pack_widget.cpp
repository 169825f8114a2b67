#include "world/home/starter_pack_widget.h"

#include "game/modules/starter_pack_manager.h"
#include "servermodel/modules/starter_pack.h"
#include "ui/window/ui_dispatcher.h"
#include "world/home/home_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

StarterPackWidget::StarterPackWidget(const StarterPack& pack, World& world)
    : WidgetBase(world.view().homeField(), pack.id(), HomeField::POSITION_TYPE_STARTER_PACK, pack.widgetStyle()),
      m_manager(world.starterPack()),
      m_managerObserver(m_manager.changed().addObserver([this] { update(); })) {
    onStyleReloaded();
    update();
}

void StarterPackWidget::update() {
    if (!m_manager.hasAgent())
        return field().removeAndDisposeWidget(*this);
    node().setVisible(isTouchable());
    validateClickArea();
}

void StarterPackWidget::tick(bool fieldIsActive) {
    WidgetBase::tick(fieldIsActive);
    if (m_animation)
        m_animation->tick();
}

void StarterPackWidget::close() {
    m_managerObserver = {};
    WidgetBase::close();
}

IFocusableFieldWidget* StarterPackWidget::onTap() {
    const char* window = m_manager.isInPurchasing() ? "inPurchasingWindow" : "mainWindow";
    UIDispatcher::instance()->openWindow(style().getString(window));
    return nullptr;
}

void StarterPackWidget::onStyleReloaded() {
    const std::string id = style().getString("animation");
    if (id.empty()) {
        m_animation.reset();
    } else if (!m_animation || !m_animation->basedOnSameResource(id)) {
        m_animation = std::make_unique<CompositeAnimation>(id);
        m_animation->node().attachTo(node());
    }
    validateClickArea();
}

void StarterPackWidget::addHitAreaTo(DisplayNodeTouch& target) const {
    if (style().hasKey("hitArea"))
        target.addHitArea(style().getRectangle("hitArea"));
}

bool StarterPackWidget::isTouchable() const {
    return m_manager.isReady() || m_manager.isInPurchasing();
}

} // namespace quintfell
