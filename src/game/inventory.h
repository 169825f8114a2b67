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

// What the player can use on cats and in raids, the tools that are chosen for the next theft or attack, and the one lot
// that is on offer right now.
class Inventory {
public:
    using Medicines = std::vector<std::shared_ptr<HomeCatTool>>;
    using ActionTools = std::vector<std::shared_ptr<ActionTool>>;

    IObservable& changed() { return m_changed; }

    // Those that cure the cat as it is now, by the priority that their descriptions had when they came.
    const Medicines& getMedicineFor(const HomeCat* catOrNull) const;

    // By the id of its item.
    RaidTool* findPurchaseLot(std::int32_t id) const;

    const ToolPurchaseLot* selectedLotOrNull() const { return m_selectedLot ? &*m_selectedLot : nullptr; }
    void selectLot(RaidTool& pack) { select(ToolPurchaseLot(pack)); }
    void selectHomeCatToolAsLot(HomeCatTool& medicine, HomeCat& cat) { select(ToolPurchaseLot(medicine, cat)); }
    void resetLotSelection() { select(std::nullopt); }

    // Those for an attack while a cat is selected, else those for a theft while a box is. Ordered like the medicines.
    const ActionTools& getRelevantActionTools(const RaidGlobals& raid) const;
    ActionTool* findActionTool(std::int32_t id) const;
    const EarnableDesc* findActionToolStyle(const ActionTool& tool) const;

    // A tool that helps with both is chosen for both.
    bool isChosenToActivate(const ActionTool& tool) const;
    void addToolToActivate(ActionTool& tool);
    void removeToolToActivate(const ActionTool& tool);
    void resetToolsToActivate();
    ToolIds buildThiefToolIdsToActivate() const { return chosenIds(m_thiefTools); }
    ToolIds buildKillerToolIdsToActivate() const { return chosenIds(m_killerTools); }

    // The chance with the chosen tools.
    double applyTheftModifiers(double chance) const { return modified(chance, m_thiefTools); }
    double applyAttackModifiers(double chance) const { return modified(chance, m_killerTools); }

    // For agents. A medicine that goes is no longer on offer; a pack stays so.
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

    std::map<HomeCatState, Medicines> m_medicines; // by the state that they cure
    std::vector<std::shared_ptr<RaidTool>> m_packs;
    ActionTools m_thiefTools;
    ActionTools m_killerTools;
    std::vector<const ActionTool*> m_toolsToActivate; // of those two lists
    std::optional<ToolPurchaseLot> m_selectedLot;
    Signal m_changed;
};

} // namespace quintfell
