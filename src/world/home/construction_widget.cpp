/*
 * Shows the state of one construction and turns taps into actions on it. The widget keeps little
 * state of its own: validate() derives the animation, timer, balloon and marker anew from the
 * construction, both after an update() and after the style was read. A change of the player's
 * materials also leads to update(), because the marker depends on them. A tap collects, opens a
 * window or returns the widget for its context menu, and gaining or losing the focus sets or
 * resets the selection in the home globals.
 */
#include "world/home/construction_widget.h"

#include "display/animation/animation.h"
#include "game/home/home_globals.h"
#include "sound/sound_system.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "world/effects/profit_effect.h"
#include "world/effects/widget_effects.h"
#include "world/home/home_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

// Plays a sound at the widget's place, but only while the field is shown. The home goes on working unseen during a
// raid.
static void playSoundAt(const WidgetBase& widget, const std::string& sound) {
    const FieldBase& field = widget.field();
    if (field.active())
        SoundSystem::play(sound, field.soundTag(), field.localToGlobal(widget.position()));
}

// The globals know the selected construction, not its widget, so the widget is looked up in the
// field by the id they share.
ConstructionWidget* ConstructionWidget::selectedOrNull(World& world) {
    const AbstractConstruction* selected = world.homeGlobals().selectedConstructionOrNull();
    return selected ? world.view().homeField().findWidget<ConstructionWidget>(selected->id()) : nullptr;
}

ConstructionWidget::ConstructionWidget(AbstractConstruction& source, World& world)
    : WidgetBase(world.view().homeField(), source.id(), source.fieldPositionType(), source.widgetStyle()),
      m_world(world),
      m_source(share(source)),
      m_timer(hudNode(), style().getString("productionTimerStyle"), source.id(),
              concat("ConstructionWidget.", source.id(), ".production"), world.gameProcesses()),
      m_materialsObserver(world.homeGlobals().materials().changed().addObserver([this] { update(); })) {
    if (style().hasKey("upgradeMarker")) {
        const WidgetMarkerDesc marker(style().getDesc("upgradeMarker"));
        m_marker = std::make_unique<Animation>(marker.image);
        m_marker->node().toggleTouchable(false);
        m_marker->move(marker.x, marker.y);
        m_marker->attachTo(hudNode());
    }
    // Comes last because it ends in validate(), which sets the marker's visibility. It also
    // creates the first animation, which tick() uses without a null check.
    readStyle();
}

ConstructionWidget::~ConstructionWidget() = default;

// Runs on creation and after each reload. Both descriptions are dropped first, so a style that no
// longer has a key leaves null instead of the old description.
void ConstructionWidget::readStyle() {
    m_contextMenuDesc.reset();
    m_upgradeWindowDesc.reset();
    if (style().hasKey("contextMenuDesc"))
        m_contextMenuDesc = std::make_unique<ConstructionContextMenuDesc>(style().getDesc("contextMenuDesc"));
    if (style().hasKey("upgradeWindow"))
        m_upgradeWindowDesc =
            std::make_unique<UpgradeWindowDesc>(style().getDesc("upgradeWindow"), m_world->statsList());
    m_timer.setOffset({style().getPoint("productionTimerPos")});
    // An empty key makes updateAnimation() build the animation again even if the state is the
    // same. It also keeps the ready sound from playing, since the key before isn't
    // "productionAnimation".
    m_animationKey = {};
    validate();
}

void ConstructionWidget::update() {
    m_world->homeGlobals().trackConstructionUpdate(*m_source);
    validate();
    setAnchor(concat("Construction_", m_source->fieldPositionType(), m_source->isProductionReady() ? "_Ready" : ""));
}

// A running process takes precedence: it shows the timer and suppresses both the balloon and the
// marker, even if a product is ready or an upgrade is affordable.
void ConstructionWidget::validate() {
    updateAnimation();
    const bool isBusy = m_source->hasActiveProcess();
    if (isBusy)
        m_timer.setup(m_source->timer(), m_source->processBoost(m_world->gamec()),
                      style().getString("productionTimerName"));
    else
        m_timer.clear();
    setWish(!isBusy && m_source->isProductionReady() ? style().getString("productionReadyIcon") : "");
    if (m_marker)
        m_marker->setVisible(!isBusy && m_source->hasUpgrades() && m_source->isUpgradeEnabled() &&
                             isLocalEnoughMaterialsForUpgrade());
    validateClickArea();
}

void ConstructionWidget::updateAnimation() {
    const std::string_view key = m_source->isLocked()           ? "lockedAnimation"
                                 : m_source->hasActiveProcess() ? "productionAnimation"
                                                                : "normalAnimation";
    // The key may be kept as a view because it refers to a string literal. An unchanged key
    // returns early, so a running animation isn't restarted by each update().
    const std::string_view before = std::exchange(m_animationKey, key);
    if (before == key)
        return;
    // Plays only at the moment when work ends with a product, as when the key goes from
    // "productionAnimation" to "normalAnimation". Later updates find the same key and stay silent.
    if (before == "productionAnimation" && m_source->isProductionReady())
        playSoundAt(*this, style().getString("productionReadySound"));
    m_animation = AnimationDescription(style().getDesc(key)).create();
    m_animation->attachTo(node());
}

// The level comes from the upgrade window's stat, so a style without that window gives false.
bool ConstructionWidget::isLocalEnoughMaterialsForUpgrade() const {
    return m_upgradeWindowDesc && m_world->homeGlobals().isLocalEnoughMaterialsForUpgrade(
                                      *m_source, m_upgradeWindowDesc->levelStat->realValue());
}

// The order of the cases matters: a lock comes before everything else, and a ready product is
// collected before a running process is offered for a boost. Only the context menu case returns
// the widget itself.
IFocusableFieldWidget* ConstructionWidget::onTap() {
    UIDispatcher& windows = *UIDispatcher::instance();
    if (m_source->isLocked())
        windows.openWindow(UIOptions::LOCKED_FEATURE_WINDOW, {},
                           Archive().with("^levelToUnlock", m_source->playerLevelToUnlock()));
    else if (m_source->isProductionReady())
        collect();
    else if (m_source->hasActiveProcess())
        windows.openWindow(UIOptions::BOOST_PRODUCTION_WINDOW, {}, Archive().with("^process", m_timer.processId()));
    else if (contextMenuOrNull())
        return this;
    else
        windows.openWindow(style().getString("idleWindow"));
    return nullptr;
}

void ConstructionWidget::collect() {
    playSoundAt(*this, style().getString("collectSound"));
    m_source->collectProduct();
}

void ConstructionWidget::receiveFocus() {
    WidgetBase::receiveFocus();
    m_world->homeGlobals().selectConstruction(*m_source);
}

void ConstructionWidget::releaseFocus() {
    WidgetBase::releaseFocus();
    // Another construction may have been selected by now, and its selection must stay.
    if (m_world->homeGlobals().selectedConstructionOrNull() == m_source.get())
        m_world->homeGlobals().resetConstructionSelection();
}

void ConstructionWidget::playProfitEffect(std::int32_t packedType, std::int32_t num) {
    const EarnableDesc* goods = m_world->homeGlobals().stylesLib().findDesc(packedType);
    if (!goods)
        return Logger::warning(concat("[ConstructionWidget][playProfitEffect] style not found: ", packedType));
    const auto effect = std::make_shared<ProfitEffect>(position(), field().effectsLayer());
    effect->appendIfAny(goods->icon56, num);
    m_world->juggler().start(effect);
}

void ConstructionWidget::playUpgradeEffect() {
    playSoundAt(*this, style().getString("upgradeSound"));
    WidgetSkeletonEffect::startOptional(style().getString("upgradeEffect"), position(), field(), m_world->juggler());
}

void ConstructionWidget::tick(bool fieldIsActive) {
    WidgetBase::tick(fieldIsActive);
    // The animation advances whether or not the field is active.
    m_animation->tick();
}

// The observer goes first, so that a change of materials can't call update() on a widget that is
// being closed.
void ConstructionWidget::close() {
    m_materialsObserver = {};
    WidgetBase::close();
    m_timer.close();
    m_world->homeGlobals().trackConstructionRemove(*m_source);
}

} // namespace quintfell
