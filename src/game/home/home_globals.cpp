/*
 * Owns the parts of the home's state and passes each change on to those that depend on it. A cat's
 * update or removal reaches merging, the selection and the skill student. The raid methods share
 * one path, which checks the energy and then looks for a gate to send the request through.
 */
#include "game/home/home_globals.h"

#include "servermodel/config/game_options.h"
#include "servermodel/config/gamec.h"
#include "ui/state/ui_options.h"

namespace quintfell {

// m_merge observes m_incubator and m_collections refers to m_materials, so both must stay declared
// before their users.
HomeGlobals::HomeGlobals(const GameServices& services)
    : m_services(services), m_merge(services.gamec, m_incubator), m_collections(services, m_materials) {}

void HomeGlobals::applySharedConfig(const MsgConfig::SharedConfig& config) {
    m_stylesLib.applySharedConfig(config);
    m_factory.applySharedConfig(config, m_stylesLib);
    m_collections.applySharedConfig(config, m_stylesLib);
    m_upgradesManager.applySharedConfig(config, m_stylesLib);
}

bool HomeGlobals::isLocalEnoughMaterialsForUpgrade(const AbstractConstruction& construction, int currentLevel) const {
    const UpgradeDesc* step = m_upgradesManager.findUpgrade(construction.type(), currentLevel);
    return step && m_materials.isLocalEnough(step->price);
}

bool HomeGlobals::checkEnergy(int amount) const {
    // Uses the real value, so a local change of the shown energy doesn't count. With 5 energy, an
    // amount of 5 passes and 6 opens the window.
    if (amount <= m_services.stats.getRealValue(GameOptions::STATS_ID_ENERGY))
        return true;
    m_services.windows.open(UIOptions::NOT_ENOUGH_ENERGY_WINDOW);
    return false;
}

void HomeGlobals::startBotRaid(UserId botId) {
    if (DevGate* gate = openGateOrNull("startBotRaid"))
        gate->raidBot(botId);
}

void HomeGlobals::startRaid(UserId targetId) {
    if (DevGate* gate = openGateOrNull("startRaid"))
        gate->raid(targetId);
}

void HomeGlobals::startSelfRaid() {
    if (DevGate* gate = openGateOrNull("startSelfRaid"))
        gate->raidYourself();
}

void HomeGlobals::updateCat(HomeCat& cat) {
    m_merge.updateCat(cat);
    m_selectedCat.trackUpdate(cat, true);
    m_skillStudent.updateCat(cat);
}

void HomeGlobals::removeCat(HomeCat& cat) {
    m_merge.removeCat(cat);
    m_selectedCat.trackUpdate(cat, false);
    m_skillStudent.removeCat(cat);
}

// Returns the gate if the player has enough energy for a raid, or else null.
DevGate* HomeGlobals::openGateOrNull(std::string_view operation) const {
    // Energy comes first, so a player without enough of it sees the window even when there is no
    // gate. Nothing is deducted here.
    if (!checkEnergy(m_services.gamec.raidEnergyPrice()))
        return nullptr;
    DevGate* gate = m_devGate.objectOrNull();
    if (!gate)
        Logger::warning(concat("[HomeGlobals][", operation, "] no dev gates found"));
    return gate;
}

} // namespace quintfell
