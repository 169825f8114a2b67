#include "game/inventory.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "game/raid/raid_globals.h"

#include <algorithm>
#include <limits>

namespace quintfell {

// Inserts a new tool into the list by its priority, after others with the same priority. A tool that is in the list
// already keeps its place.
template <class AnyTool>
static void placeByPriority(std::vector<std::shared_ptr<AnyTool>>& tools, AnyTool& tool, auto priorityOf) {
    if (std::ranges::find(tools, share(tool)) != tools.end())
        return;
    const int priority = priorityOf(tool);
    const auto comesLater = [&](const auto& other) { return priorityOf(*other) > priority; };
    tools.insert(std::ranges::find_if(tools, comesLater), share(tool));
}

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
    placeByPriority(m_medicines[medicine.curedState()], medicine,
                    [](const Tool& tool) { return tool.desc().priority; });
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

// The tools of a raid

const Inventory::ActionTools& Inventory::getRelevantActionTools(const RaidGlobals& raid) const {
    static const ActionTools none;
    if (raid.attack().victimOrNull())
        return m_killerTools;
    return raid.theft().targetOrNull() ? m_thiefTools : none;
}

ActionTool* Inventory::findActionTool(std::int32_t id) const {
    for (const ActionTools* tools : {&m_thiefTools, &m_killerTools})
        if (const auto found = std::ranges::find(*tools, id, &ActionTool::id); found != tools->end())
            return found->get();
    return nullptr;
}

const EarnableDesc* Inventory::findActionToolStyle(const ActionTool& tool) const {
    std::string style = tool.overrideStyle();
    if (const RaidTool* pack = findPurchaseLot(tool.originalId()); pack && style.empty())
        style = pack->style();
    return style.empty() ? nullptr : &EarnablesLib::getDesc(style);
}

int Inventory::actionToolPriority(const ActionTool& tool) const {
    if (const EarnableDesc* style = findActionToolStyle(tool))
        return style->priority;
    Logger::warning("[Inventory][actionToolPriority] style not found for tool");
    return std::numeric_limits<int>::max();
}

bool Inventory::isChosenToActivate(const ActionTool& tool) const {
    return std::ranges::count(m_toolsToActivate, &tool) > 0;
}

void Inventory::addToolToActivate(ActionTool& tool) {
    if (isChosenToActivate(tool))
        return;
    if (tool.num() == 0)
        return Logger::warning("[Inventory][addToolToActivate] have no tools");
    m_toolsToActivate.push_back(&tool);
    m_changed.dispatch();
}

void Inventory::removeToolToActivate(const ActionTool& tool) {
    if (std::erase(m_toolsToActivate, &tool) > 0)
        m_changed.dispatch();
}

void Inventory::resetToolsToActivate() {
    m_toolsToActivate.clear();
    m_changed.dispatch();
}

ToolIds Inventory::chosenIds(const ActionTools& tools) const {
    ToolIds ids;
    for (const auto& tool : tools)
        if (isChosenToActivate(*tool))
            ids.push_back(tool->id());
    return ids;
}

double Inventory::modified(double chance, const ActionTools& tools) const {
    for (const auto& tool : tools)
        if (isChosenToActivate(*tool))
            chance *= 1 + tool->power() * 0.01;
    return chance;
}

void Inventory::updateActionTool(ActionTool& tool) {
    const auto priorityOf = [this](const ActionTool& any) { return actionToolPriority(any); };
    if (tool.helpsThief())
        placeByPriority(m_thiefTools, tool, priorityOf);
    if (tool.helpsKiller())
        placeByPriority(m_killerTools, tool, priorityOf);
    if (tool.num() == 0)
        removeToolToActivate(tool);
    m_changed.dispatch();
}

void Inventory::removeActionTool(ActionTool& tool) {
    const auto kept = share(tool);
    removeToolToActivate(tool);
    if (std::erase(m_thiefTools, kept) + std::erase(m_killerTools, kept) > 0)
        m_changed.dispatch();
    else
        Logger::warning(concat("[Inventory][removeActionTool] unknown tool: ", tool.debug_report()));
}

} // namespace quintfell
