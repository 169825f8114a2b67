/*
 * Draws a fish box from the state of the shared box and plays the thefts on it. Focus makes the
 * box the theft's target; the start and finish functions pass an attempt to the base class, which
 * handles the waiting, the reward and the end of the action. update() reads the box's state afresh
 * for the anchor, the key balloon and the click area.
 */
#include "world/raid/fish_box_widget.h"

#include "game/raid/raid_globals.h"
#include "servermodel/config/game_options.h"
#include "world/world.h"

namespace quintfell {

FishBoxWidget::FishBoxWidget(FishBox& box, World& world) : RaidTargetWidget(box, world), m_box(share(box)) {
    createPlayer(AnimVariatorDesc::createByDefault(style().getString("idleAnimation")), 1, "");
    // A box that is already stolen when the widget is built disappears at once, with no theft
    // played.
    if (box.isStolen())
        player().disappear();
    update();
}

// The style names a slot without the "$" with which its name begins in the skeleton.
void FishBoxWidget::update() {
    ValueMap customizations;
    for (const Archive& each : style().getDescs("customizations"))
        customizations.set("$" + each.getString("slot"), each.getString("attachment"));
    player().customize(customizations);
    setAnchor(m_box->canSteal() ? "FishBox_CanSteal" : m_box->isStolen() ? "FishBox_Stolen" : "FishBox_Idle");
    validateUI(m_box->hasKey() && !m_box->isStolen());
}

void FishBoxWidget::receiveFocus() {
    world().raidGlobals().theft().selectTarget(*m_box);
    RaidTargetWidget::receiveFocus();
}

void FishBoxWidget::releaseFocus() {
    world().raidGlobals().theft().resetTarget();
    RaidTargetWidget::releaseFocus();
}

void FishBoxWidget::startTheftChoreography(const VisitorCat& thief, const ToolIds& toolIds) {
    // The player must have the thief's size and species before the attempt queues its first
    // animations.
    player().setSkeletonScale(GameOptions::catScaleByLevel(thief.level()));
    player().setSpecies(thief.speciesName());
    startAttempt("theftStart", toolIds);
}

void FishBoxWidget::finishTheftChoreographySuccess(std::int32_t tournamentPoints) {
    finishAttempt({.animationsKey = "theftSuccess",
                   .tournamentPoints = tournamentPoints,
                   .keyFlight = m_box->hasKey() ? GameOptions::KEY_FLIGHT_FISH_CONF : "",
                   .vanishes = true});
}

void FishBoxWidget::finishTheftChoreographyFail(std::int32_t tournamentPoints) {
    // No key flight is named, so the count of found keys stays untouched.
    finishAttempt({.animationsKey = "theftFail", .tournamentPoints = tournamentPoints, .isCountedFail = true});
}

} // namespace quintfell
