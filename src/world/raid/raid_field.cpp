/*
 * Shows the rooms of a raided home and counts the actions that run in it. updateRoom() swaps the
 * room or starts a transition, which tick() advances and then replaces by the room; both ways pass
 * through validateTransform(), which places the ground. beginAction() raises a count that
 * RaidActionToken::end() lowers. While it is above 0, gains and losses can be held here and hidden
 * by local deltas, until an effect shows them or the last action ends.
 */
#include "world/raid/raid_field.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/scripts/commands.h"
#include "core/text/concat.h"
#include "display/animation/composite_animation_slot.h"
#include "game/home/materials_manager.h"
#include "servermodel/config/game_options.h"
#include "world/effects/profit_effect.h"
#include "world/raid/raid_target_widget.h"

#include <cmath>

namespace quintfell {

RaidActionToken::RaidActionToken(RaidField& field, int resets) : m_field(field), m_resets(resets) {}

void RaidActionToken::end() {
    // The token gives up its field first, so a second call finds none. A token made before a reset
    // has an older m_resets and must not lower the count of actions begun since.
    const Ref<RaidField> field = std::exchange(m_field, nullptr);
    if (field && field->m_resets == m_resets && --field->m_runningActions == 0)
        field->becomeIdle();
}

RaidField::Rooms RaidField::Rooms::read(const Archive& archive) {
    const Archive rooms = archive.getDesc("rooms");
    return {rooms.getString("groundSlot"), textsOf(rooms.getArray("composites")),
            textsOf(rooms.getArray("transitions"))};
}

RaidField::RaidField(NodeAnchors& anchors, MaterialsManager& materials, DisplayNode& layer, DisplayNode& overlay,
                     Size stage)
    : FieldBase(GameOptions::RAID_FIELD_CONFIG, Fit::WHOLE_IF_NARROW, anchors, layer, stage),
      m_materials(materials),
      m_stage(stage),
      m_rooms(GameOptions::RAID_FIELD_CONFIG) {
    m_overlay.attachTo(overlay);
    int roomIdx = 0;
    for (const Value& tags : config().keys.getArray("targetSlots"))
        initPositions(positionTypeOfRoom(roomIdx++), textsOf(tags.list()));
    roomIdx = 0;
    for (const Value& tag : config().keys.getArray("moreTargetSlots"))
        initReserve(positionTypeOfRoom(roomIdx++), std::vector{tag.toText()});
    validateRoom({});
}

void RaidField::tick() {
    FieldBase::tick();
    if (!m_transitionTimer.started())
        return;
    m_room->tick();
    m_transitionTimer.finished() ? validateRoom({}) : validateTransform();
}

void RaidField::onResize(Size stage) {
    m_stage = stage;
    FieldBase::onResize(stage);
    validateTransform();
}

// Rooms

std::string RaidField::positionTypeOfRoom(int roomIdx) const {
    const bool exists = roomIdx >= 0 && roomIdx < std::ssize(config().keys.getArray("targetSlots"));
    return concat("hostCat", exists ? roomIdx : 0);
}

void RaidField::updateRoom(int roomIdx) {
    // The new index is stored first because validateRoom() reads it. Going from room 1 to 2 plays
    // transitions[1]; going back, or from 0 to 2, plays none.
    const std::int64_t before = std::exchange(m_roomIdx, roomIdx);
    if (roomIdx == before)
        return;
    const std::string* transition =
        roomIdx == before + 1 ? entry(m_rooms->transitions, static_cast<int>(before)) : nullptr;
    validateRoom(transition ? *transition : "");
}

void RaidField::validateRoom(const std::string& transition) {
    m_room.reset();
    m_transitionTimer.stop();
    if (!transition.empty()) {
        m_room = std::make_unique<CompositeAnimation>(transition);
        m_room->attachTo(m_overlay);
        m_transitionTimer.start(m_room->getFramesLenght());
    } else if (!m_rooms->composites.empty()) {
        const std::string* room = entry(m_rooms->composites, m_roomIdx);
        m_room = std::make_unique<CompositeAnimation>(room ? *room : m_rooms->composites.front());
    }
    validateTransform();
    // Activation depends on the transition timer, so this must follow its start or stop.
    validateAnchorsGroup();
}

// Returns the room's place on the stage. The first room begins at the stage's left edge, the last one ends at its right
// edge, and the others are centred. A room that the house doesn't have is placed like the first one.
double RaidField::calcAlignmentX(int roomIdx) const {
    // With a stage 1000 wide and a scaled room 1600 wide, the spare width is -600: the last room
    // is placed at -600 and a middle one at -300.
    const double spare = m_stage.width - config().baseRect.width * fitScale();
    const std::int64_t last = std::ssize(m_rooms->composites) - 1;
    if (roomIdx == 0 || roomIdx > last)
        return 0;
    return roomIdx == last ? spare : spare / 2;
}

// If the stage is higher than the room, the room is centred vertically.
void RaidField::validateTransform() {
    double x = calcAlignmentX(m_roomIdx);
    // A transition only leads here from the room before, so the view slides from that room's x to
    // this one's.
    if (m_transitionTimer.started())
        x = std::lerp(calcAlignmentX(m_roomIdx - 1), x, m_transitionTimer.phase());
    const double height = config().baseRect.height * fitScale();
    const double y = height > 0 ? (m_stage.height - height) / 2 : 0;
    const Transform room = Transform::scaling(fitScale(), fitScale()).translate(x, y);
    if (!m_room)
        return setGroundTransform(room);
    m_room->node().setTransform(room);
    // The slot can move during a transition, so its place is read anew on each tick and the ground
    // follows it.
    CompositeAnimationSlot* slot = m_room->getOneSlotOrNullByTag(m_rooms->groundSlot);
    setGroundTransform(slot ? slot->getTransform().combine(room) : room);
}

// Actions

std::shared_ptr<ICommand> RaidField::waitUntilIdle() {
    return std::make_shared<CmdWaitCondition>([this] { return isIdle(); }, m_actionStatusChanged);
}

RaidActionToken RaidField::beginAction() {
    RaidActionToken token(*this, m_resets);
    // Only the step from 0 to 1 changes the status; a second action at the same time is not
    // signalled.
    if (++m_runningActions == 1)
        m_actionStatusChanged.dispatch();
    return token;
}

void RaidField::cancelWaitingActions() {
    for (const Ref<RaidTargetWidget>& target : widgetsOf<RaidTargetWidget>())
        if (target)
            target->cancelWaitingActions();
}

void RaidField::resetActionStatus() {
    ++m_resets;
    if (std::exchange(m_runningActions, 0) > 0)
        becomeIdle();
}

void RaidField::becomeIdle() {
    // The results are released first, so observers of the status find the full amounts.
    releaseActionResults();
    m_actionStatusChanged.dispatch();
}

void RaidField::addActionProfit(const ItemUnits& units) {
    if (isIdle())
        return Logger::warning("[RaidField][addActionProfit] no action in progress");
    m_heldProfit.insert(m_heldProfit.end(), units.begin(), units.end());
    // The server's stock already holds the gain. If it rose from 100 to 130, the local -30 keeps
    // 100 on show.
    m_materials.subtractLocalDeltas(units);
}

void RaidField::addActionPenalty(const ItemUnits& units) {
    if (isIdle())
        return Logger::warning("[RaidField][addActionPenalty] no action in progress");
    m_heldPenalty.insert(m_heldPenalty.end(), units.begin(), units.end());
    m_materials.addLocalDeltas(units);
}

void RaidField::configureEffectAndReleaseActionResults(ProfitEffect& effect) {
    // The effect must take the amounts before the release empties both lists.
    effect.appendVec(m_heldProfit);
    effect.appendVecNegative(m_heldPenalty);
    releaseActionResults();
}

void RaidField::releaseActionResults() {
    // Each list is emptied as it is read, so a later release can't count the same amounts twice.
    m_materials.addLocalDeltas(std::exchange(m_heldProfit, {}));
    m_materials.subtractLocalDeltas(std::exchange(m_heldPenalty, {}));
}

} // namespace quintfell
