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

// Stands for one theft or attack, which keeps the field in action until the token is ended.
class RaidActionToken {
public:
    // Of no action.
    RaidActionToken() = default;
    RaidActionToken(RaidActionToken&& other) noexcept
        : m_field(std::exchange(other.m_field, nullptr)), m_resets(other.m_resets) {}

    // Does nothing the second time, and nothing for an action that has begun before the field was reset.
    void end();

private:
    friend class RaidField;
    RaidActionToken(RaidField& field, int resets);

    Ref<RaidField> m_field;
    int m_resets = 0;
};

// The raided home, one room at a time. While a theft or an attack plays the field is in action: nothing can be
// selected, the screen isn't left, and what the server has counted for it is held back until its numbers are shown.
class RaidField final : public FieldBase {
public:
    // The step into the next room is drawn on the overlay. The materials outlive it.
    RaidField(NodeAnchors& anchors, MaterialsManager& materials, DisplayNode& layer, DisplayNode& overlay, Size stage);

    void tick() override;
    void onResize(Size stage) override;
    std::shared_ptr<ICommand> waitUntilIdle() override;
    std::string_view soundTag() const override { return "raid"; }

    // The type of the positions that the cats and boxes of a room share. A room that the house doesn't have looks like
    // the first one, so they stand there.
    std::string positionTypeOfRoom(int roomIdx) const;

    // Slides to the next room; any other is shown at once.
    void updateRoom(int roomIdx);

    bool isInAction() const { return m_runningActions > 0; }
    bool isIdle() const { return !isInAction(); }
    IObservable& actionStatusChanged() { return m_actionStatusChanged; }

    [[nodiscard]] RaidActionToken beginAction();

    // No outcome will come for those that still wait for one. The others play to their end.
    void cancelWaitingActions();

    // Idle at once, whatever plays.
    void resetActionStatus();

    // The amounts are positive for losses too.
    void addActionProfit(const ItemUnits& units);
    void addActionPenalty(const ItemUnits& units);
    void configureEffectAndReleaseActionResults(ProfitEffect& effect);

private:
    friend class RaidActionToken;

    struct Rooms {
        static Rooms read(const Archive& archive);

        std::string groundSlot; // where a room, or the way to it, has the ground
        std::vector<std::string> composites;
        std::vector<std::string> transitions; // from each room to the next; an empty one is no way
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
    std::unique_ptr<CompositeAnimation> m_room; // at rest it isn't shown, and only its ground slot counts
    FramePhaseTimer m_transitionTimer;

    int m_runningActions = 0;
    int m_resets = 0;
    ItemUnits m_heldProfit;
    ItemUnits m_heldPenalty;
    Signal m_actionStatusChanged;
};

} // namespace quintfell
