#pragma once

#include "core/events/signal.h"
#include "game/tool_purchase_lot.h"
#include "servermodel/raid/action_tool.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

class RaidGlobals;

// The player's medicines and raid tools, the tools that are chosen for the next theft or attack, and the lot that is
// offered for purchase at the moment.
class Inventory {
public:
    using Medicines = std::vector<std::shared_ptr<HomeCatTool>>;
    using ActionTools = std::vector<std::shared_ptr<ActionTool>>;

    IObservable& changed() { return m_changed; }

    // Returns the medicines for the cat's current state, sorted by the priority that they had when they were added.
    const Medicines& getMedicineFor(const HomeCat* catOrNull) const;

    // Finds a pack of tools by the id of its item.
    RaidTool* findPurchaseLot(std::int32_t id) const;

    const ToolPurchaseLot* selectedLotOrNull() const { return m_selectedLot ? &*m_selectedLot : nullptr; }
    void selectLot(RaidTool& pack) { select(ToolPurchaseLot(pack)); }
    void selectHomeCatToolAsLot(HomeCatTool& medicine, HomeCat& cat) { select(ToolPurchaseLot(medicine, cat)); }
    void resetLotSelection() { select(std::nullopt); }

    // Returns the tools for an attack if a cat is selected, or those for a theft if a box is selected. They are sorted
    // like the medicines.
    const ActionTools& getRelevantActionTools(const RaidGlobals& raid) const;
    ActionTool* findActionTool(std::int32_t id) const;
    const EarnableDesc* findActionToolStyle(const ActionTool& tool) const;

    // A tool that helps with thefts and attacks is always chosen for both.
    bool isChosenToActivate(const ActionTool& tool) const;
    void addToolToActivate(ActionTool& tool);
    void removeToolToActivate(const ActionTool& tool);
    void resetToolsToActivate();
    ToolIds buildThiefToolIdsToActivate() const { return chosenIds(m_thiefTools); }
    ToolIds buildKillerToolIdsToActivate() const { return chosenIds(m_killerTools); }

    // Returns the chance including the effect of the chosen tools.
    double applyTheftModifiers(double chance) const { return modified(chance, m_thiefTools); }
    double applyAttackModifiers(double chance) const { return modified(chance, m_killerTools); }

    // These are called by agents. Removing a medicine also ends its offer; the offer of a pack stays.
    void updateMedicine(HomeCatTool& medicine);
    void removeMedicine(HomeCatTool& medicine);
    void updateToolPurchaseLot(RaidTool& pack);
    void removeToolPurchaseLot(RaidTool& pack);
    void updateActionTool(ActionTool& tool);
    void removeActionTool(ActionTool& tool);

private:
    int actionToolPriority(const ActionTool& tool) const;
    ToolIds chosenIds(const ActionTools& tools) const;
    double modified(double chance, const ActionTools& tools) const;
    void select(std::optional<ToolPurchaseLot> lot);

    std::map<HomeCatState, Medicines> m_medicines; // the keys are the states that the medicines cure
    std::vector<std::shared_ptr<RaidTool>> m_packs;
    ActionTools m_thiefTools;
    ActionTools m_killerTools;
    std::vector<const ActionTool*> m_toolsToActivate; // the chosen tools of the two lists above
    std::optional<ToolPurchaseLot> m_selectedLot;
    Signal m_changed;
};

} // namespace quintfell
