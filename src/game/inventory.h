#pragma once

#include "core/events/signal.h"
#include "game/tool_purchase_lot.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

// What the player can use on cats and buy for raids, and the one lot that is on offer right now.
class Inventory {
public:
    using Medicines = std::vector<std::shared_ptr<HomeCatTool>>;

    IObservable& changed() { return m_changed; }

    // Those that cure the cat as it is now, by the priority that their descriptions had when they came.
    const Medicines& getMedicineFor(const HomeCat* catOrNull) const;

    // By the id of its item.
    RaidTool* findPurchaseLot(std::int32_t id) const;

    const ToolPurchaseLot* selectedLotOrNull() const { return m_selectedLot ? &*m_selectedLot : nullptr; }
    void selectLot(RaidTool& pack) { select(ToolPurchaseLot(pack)); }
    void selectHomeCatToolAsLot(HomeCatTool& medicine, HomeCat& cat) { select(ToolPurchaseLot(medicine, cat)); }
    void resetLotSelection() { select(std::nullopt); }

    // For agents. A medicine that goes is no longer on offer; a pack stays so.
    void updateMedicine(HomeCatTool& medicine);
    void removeMedicine(HomeCatTool& medicine);
    void updateToolPurchaseLot(RaidTool& pack);
    void removeToolPurchaseLot(RaidTool& pack);

private:
    void select(std::optional<ToolPurchaseLot> lot);

    std::map<HomeCatState, Medicines> m_medicines; // by the state that they cure
    std::vector<std::shared_ptr<RaidTool>> m_packs;
    std::optional<ToolPurchaseLot> m_selectedLot;
    Signal m_changed;
};

} // namespace quintfell
