#pragma once

#include "core/timers/timers.h"
#include "servermodel/config/item_unit.h"
#include "world/field/field_base.h"

#include <memory>
#include <string>
#include <utility>

namespace quintfell {

class MaterialsManager;
class ProfitEffect;
class RaidField;

// One theft or attack. The field is in action until end() is called for each of its tokens.
class RaidActionToken {
public:
    // A token for no action.
    RaidActionToken() = default;
    RaidActionToken(RaidActionToken&& other) noexcept
        : m_field(std::exchange(other.m_field, nullptr)), m_resets(other.m_resets) {}

    // Ends the action. Does nothing when called again, or if the field has been reset since the action began.
    void end();

private:
    friend class RaidField;
    RaidActionToken(RaidField& field, int resets);

    Ref<RaidField> m_field;
    int m_resets = 0;
};

// The raided home, one room at a time. While a theft or an attack plays, the field is in action: nothing can be
// selected, and the screen can't be left. Gains and losses that the server has already counted are held back until they
// are shown.
class RaidField final : public FieldBase {
public:
    // The transition to the next room is drawn on the overlay. The materials must outlive the field.
    RaidField(NodeAnchors& anchors, MaterialsManager& materials, DisplayNode& layer, DisplayNode& overlay, Size stage);

    void tick() override;
    void onResize(Size stage) override;
    std::shared_ptr<ICommand> waitUntilIdle() override;
    std::string_view soundTag() const override { return "raid"; }

    // Returns the type of the positions that the cats and boxes of a room share. A room that the house doesn't have
    // looks like the first room, so it gets the first room's type.
    std::string positionTypeOfRoom(int roomIdx) const;

    // Shows a room. If it is the next room, the view slides there; any other room is shown at once.
    void updateRoom(int roomIdx);

    bool isInAction() const { return m_runningActions > 0; }
    bool isIdle() const { return !isInAction(); }
    IObservable& actionStatusChanged() { return m_actionStatusChanged; }

    [[nodiscard]] RaidActionToken beginAction();

    // Ends the actions that still wait for the server's decision, because none will come. The others play to their end.
    void cancelWaitingActions();

    // Makes the field idle at once, even if animations still play.
    void resetActionStatus();

    // These two functions hold back what an action has gained or lost. The amounts are positive for losses too.
    void addActionProfit(const ItemUnits& units);
    void addActionPenalty(const ItemUnits& units);
    void configureEffectAndReleaseActionResults(ProfitEffect& effect);

private:
    friend class RaidActionToken;

    struct Rooms {
        static Rooms read(const Archive& archive);

        std::string groundSlot; // the slot that gives the place of the ground, in rooms and transitions
        std::vector<std::string> composites;
        std::vector<std::string> transitions; // from each room to the next; an empty id means none
    };

    bool allowAnchorsGroupActivation() const override { return active() && !m_transitionTimer.started(); }

    void validateRoom(const std::string& transition);
    double calcAlignmentX(int roomIdx) const;
    void validateTransform();

    void becomeIdle();
    void releaseActionResults();

    MaterialsManager& m_materials;
    Size m_stage;

    LoadedConfig<Rooms> m_rooms;
    int m_roomIdx = 0;
    DisplayNodePassive m_overlay;
    std::unique_ptr<CompositeAnimation> m_room; // the shown transition, or a room that only gives the ground's place
    FramePhaseTimer m_transitionTimer;

    int m_runningActions = 0;
    int m_resets = 0;
    ItemUnits m_heldProfit;
    ItemUnits m_heldPenalty;
    Signal m_actionStatusChanged;
};

} // namespace quintfell
