/*
 * Shows one cat at home and keeps its look in step with the cat's state and level. update() stores
 * the new state in m_lastState first, because the anchors, the timer and the wish are derived from
 * it afterwards. The scale follows the level and is shared by the skeleton, the timer and the
 * balloon. A tap either sends the cat to the skills window or returns the widget, and the focus
 * decides which cat is selected in the home globals. Therapies and the birth are animations queued
 * in the player.
 */
#include "world/home/home_cat_widget.h"

#include "game/home/home_globals.h"
#include "servermodel/config/game_options.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "world/effects/widget_effects.h"
#include "world/home/home_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

// variatorByState() reads m_cat while m_player is being initialized, so m_cat must stay declared
// before m_player. The hit area observer is declared last and is therefore destroyed first, before
// the player it listens to.
HomeCatWidget::HomeCatWidget(HomeCat& cat, World& world)
    : WidgetBase(world.view().homeField(), cat.id(), HomeField::POSITION_TYPE_CAT, cat.widgetStyle()),
      m_world(world),
      m_cat(share(cat)),
      m_lastState(cat.catState()),
      m_player(node(), variatorByState(), GameOptions::catScaleByLevel(cat.level()), cat.speciesName()),
      m_timer(hudNode(), style().getString("injuryTimerStyle"), cat.id(), concat("HomeCatWidget.", cat.id(), ".injury"),
              world.gameProcesses()),
      m_hitAreaObserver(m_player.hitAreaChanged().addObserver([this] { validateClickArea(); })) {
    applyScale();
    validateUI();
}

void HomeCatWidget::update() {
    const HomeCatState state = m_cat->catState();
    // A cat that changes its state gives up the focus. The exchange also makes the new state known
    // to the calls below.
    if (std::exchange(m_lastState, state) != state)
        field().refuseFocus(*this);
    setAnchor("HomeCat_" + HOME_CAT_STATE_NAMES.toStr(state));
    // The second anchor is registered for the click area, next to the widget's own anchor, so one
    // cat can be found by both names.
    field().anchorsGroup().update(clickArea(), schoolAnchor());
    applyScale();
    validateUI();
    m_player.setDefaultVariator(variatorByState());
    validateClickArea();
}

// Reads the state from the cat itself, as opposed to m_lastState. An unknown state is logged and
// gets the idle variator.
AnimVariatorDesc HomeCatWidget::variatorByState() const {
    const HomeCatState state = m_cat->catState();
    if (state == HomeCatState::Injured)
        return AnimVariatorDesc::create(style().getDesc("injuredVariator"));
    if (state == HomeCatState::InComa)
        return AnimVariatorDesc::create(style().getDesc("comaVariator"));
    if (state != HomeCatState::Normal)
        Logger::warning("[HomeCatWidget] unknown cat state: " + HOME_CAT_STATE_NAMES.toStr(state));
    return AnimVariatorDesc::create(style().getDesc("idleVariator"));
}

// Rules out just the two sick states, whereas schoolAnchor() demands the normal one.
bool HomeCatWidget::wantsToLearn() const {
    return m_lastState != HomeCatState::Injured && m_lastState != HomeCatState::InComa &&
           m_cat->isReadyToLearnFirstSkill();
}

std::string_view HomeCatWidget::schoolAnchor() const {
    if (m_lastState != HomeCatState::Normal || !m_cat->isSkillable())
        return {};
    return m_cat->isReadyToLearnFirstSkill() ? "HomeCat_Beginner" : "HomeCat_Skilled";
}

// Needed after a reload too, because the timer's position comes from the style. The offset takes
// the scale along with the point, so the timer's place depends on the cat's size.
void HomeCatWidget::applyScale() {
    const double scale = GameOptions::catScaleByLevel(m_cat->level());
    m_player.setSkeletonScale(scale);
    m_timer.setOffset({style().getPoint("injuryTimerPos"), scale});
    setBalloonOffsetScale(scale);
}

// An injured cat gets the timer and no skill wish, since wantsToLearn() is false for it. A cat in
// a coma gets its own wish and no timer.
void HomeCatWidget::validateUI() {
    if (m_lastState == HomeCatState::Injured)
        m_timer.setup(m_cat->timer());
    else
        m_timer.clear();

    if (m_lastState == HomeCatState::InComa)
        setWish(style().getString("comaWishIcon"));
    else
        setWish(wantsToLearn() ? style().getString("skillWishIcon") : "");
}

// A cat that is ready for its first skill is made the student before the window opens, and the
// null result means that it isn't offered for focus.
IFocusableFieldWidget* HomeCatWidget::onTap() {
    if (!wantsToLearn())
        return this;
    m_world->homeGlobals().skillStudent().selectCat(*m_cat);
    UIDispatcher::instance()->openWindow(UIOptions::SKILLS_WINDOW);
    return nullptr;
}

void HomeCatWidget::receiveFocus() {
    WidgetBase::receiveFocus();
    m_world->homeGlobals().selectCat(*m_cat);
}

void HomeCatWidget::releaseFocus() {
    WidgetBase::releaseFocus();
    // Leaves the selection alone if it has already passed to another cat.
    if (m_world->homeGlobals().selectedCatOrNull() == m_cat.get())
        m_world->homeGlobals().resetCatSelection();
}

// The cat's medicine animation, if there is one, replaces the therapy animation of the style. The
// recovery follows only after a cure: startInjuryTherapy(true) without a medicine animation queues
// "injuryTherapyAnimation" and then "injuryRecoveryAnimation", each as named by the style.
void HomeCatWidget::startTherapy(std::string_view therapyKey, std::string_view recoveryKey, bool healed) {
    const std::string& animation = m_cat->medicineAnimation();
    m_player.queue(animation.empty() ? style().getString(therapyKey) : animation);
    if (healed)
        m_player.queue(style().getString(recoveryKey));
}

std::shared_ptr<WaitingWidgetCatEffect> HomeCatWidget::createWaitingEffect(std::string_view resId) const {
    return std::make_shared<WaitingWidgetCatEffect>(resId, m_player.skeletonScale(), m_cat->speciesName(), position(),
                                                    field());
}

// The place comes from the other widget, but the field is this cat's own, so both are expected to
// share a field.
std::shared_ptr<CmdPlayWidgetCatEffect> HomeCatWidget::createCmdPlayEffect(std::string_view resId,
                                                                           const IFieldWidget& at) const {
    return std::make_shared<CmdPlayWidgetCatEffect>(resId, m_player.skeletonScale(), m_cat->speciesName(),
                                                    at.position(), field(), m_world->juggler());
}

void HomeCatWidget::tick(bool fieldIsActive) {
    WidgetBase::tick(fieldIsActive);
    m_player.tick();
}

void HomeCatWidget::close() {
    WidgetBase::close();
    // Undoes the registration that update() makes for the click area.
    field().anchorsGroup().remove(clickArea());
    m_timer.close();
    m_player.close();
}

} // namespace quintfell
