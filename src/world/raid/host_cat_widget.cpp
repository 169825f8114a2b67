/*
 * Shows a guarding cat and plays the attacks on it. Its level sets its size, and its state chooses
 * the anchor, the default animation and whether it can be clicked. Focus makes it the victim; the
 * outcome functions differ only in what they hand to finishAttempt() of the base class.
 */
#include "world/raid/host_cat_widget.h"

#include "game/raid/raid_globals.h"
#include "servermodel/config/game_options.h"
#include "world/world.h"

namespace quintfell {

HostCatWidget::HostCatWidget(HostCat& cat, World& world) : RaidTargetWidget(cat, world), m_cat(share(cat)) {
    createPlayer(variatorByState(), GameOptions::catScaleByLevel(cat.level()), cat.speciesName());
    // The clickable shape is the player's own, so the click area must follow when it changes.
    m_hitAreaObserver = player().hitAreaChanged().addObserver([this] { validateClickArea(); });
    if (cat.catState() == HostCatState::Killed)
        player().disappear();
}

AnimVariatorDesc HostCatWidget::variatorByState() const {
    // A killed cat gets the idle variator too.
    const bool hasSurvived = m_cat->catState() == HostCatState::Survived;
    return AnimVariatorDesc::create(style().getDesc(hasSurvived ? "survivedVariator" : "idleVariator"));
}

void HostCatWidget::update() {
    const double scale = GameOptions::catScaleByLevel(m_cat->level());
    setAnchor("HostCat_" + HOST_CAT_STATE_NAMES.toStr(m_cat->catState()));
    player().setSkeletonScale(scale);
    player().setDefaultVariator(variatorByState());
    // The cat can't keep the focus once it has left the Normal state or while an action runs.
    if (!focusable())
        field().refuseFocus(*this);
    setBalloonOffsetScale(scale);
    validateUI(m_cat->hasKey() && m_cat->catState() != HostCatState::Killed);
}

void HostCatWidget::receiveFocus() {
    world().raidGlobals().attack().selectVictim(*m_cat);
    RaidTargetWidget::receiveFocus();
}

void HostCatWidget::releaseFocus() {
    world().raidGlobals().attack().resetVictim();
    RaidTargetWidget::releaseFocus();
}

void HostCatWidget::startAttackSuccess(std::int32_t tournamentPoints) {
    finishAttempt({.animationsKey = "attackSuccess",
                   .tournamentPoints = tournamentPoints,
                   .keyFlight = m_cat->hasKey() ? GameOptions::KEY_FLIGHT_CAT_CONF : "",
                   .vanishes = true});
}

void HostCatWidget::startAttackFail(std::int32_t tournamentPoints, bool freeKey) {
    // The caller decides whether a key is freed, whatever hasKey() says. This reward leaves the
    // held results on the field, until another reward shows them or the field becomes idle.
    finishAttempt({.animationsKey = "attackFail",
                   .tournamentPoints = tournamentPoints,
                   .keyFlight = freeKey ? GameOptions::KEY_FLIGHT_CAT_CONF : "",
                   .showsHeldResults = false});
}

} // namespace quintfell
