#include "game/inventory.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>

namespace quintfell {

const Inventory::Medicines& Inventory::getMedicineFor(const HomeCat* catOrNull) const {
    static const Medicines none;
    const auto found = catOrNull ? m_medicines.find(catOrNull->catState()) : m_medicines.end();
    return found != m_medicines.end() ? found->second : none;
}

RaidTool* Inventory::findPurchaseLot(std::int32_t id) const {
    const auto found = std::ranges::find(m_packs, id, &RaidTool::id);
    return found != m_packs.end() ? found->get() : nullptr;
}

void Inventory::updateMedicine(HomeCatTool& medicine) {
    Medicines& medicines = m_medicines[medicine.curedState()];
    if (std::ranges::find(medicines, share(medicine)) == medicines.end()) {
        const int priority = medicine.desc().priority;
        const auto comesLater = [priority](const auto& other) { return other->desc().priority > priority; };
        medicines.insert(std::ranges::find_if(medicines, comesLater), share(medicine));
    }
    m_changed.dispatch();
}

void Inventory::removeMedicine(HomeCatTool& medicine) {
    if (m_selectedLot && &m_selectedLot->tool() == &medicine)
        resetLotSelection();
    if (std::erase(m_medicines[medicine.curedState()], share(medicine)) > 0)
        m_changed.dispatch();
    else
        Logger::warning(concat("[Inventory][removeHomeCatTool] unknown tool: ", medicine.debug_report()));
}

void Inventory::updateToolPurchaseLot(RaidTool& pack) {
    if (std::ranges::find(m_packs, share(pack)) == m_packs.end())
        m_packs.push_back(share(pack));
    m_changed.dispatch();
}

void Inventory::removeToolPurchaseLot(RaidTool& pack) {
    if (std::erase(m_packs, share(pack)) > 0)
        m_changed.dispatch();
    else
        Logger::warning(concat("[Inventory][removeToolPurchaseLot] unknown tool: ", pack.debug_report()));
}

void Inventory::select(std::optional<ToolPurchaseLot> lot) {
    if (lot == m_selectedLot)
        return;
    m_selectedLot = std::move(lot);
    m_changed.dispatch();
}

} // namespace quintfell
