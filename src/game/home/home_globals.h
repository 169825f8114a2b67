#pragma once

#include "core/collection/object_selection.h"
#include "core/collection/quasi_singleton.h"
#include "game/game_services.h"
#include "game/home/collection_manager.h"
#include "game/home/factory_info.h"
#include "game/home/incubator_info.h"
#include "game/home/materials_manager.h"
#include "game/home/merge_info.h"
#include "game/home/skill_student_info.h"
#include "game/home/upgrades_manager.h"
#include "servermodel/config/styles_lib.h"
#include "servermodel/home/map_items.h"
#include "servermodel/home/quest.h"

namespace quintfell {

// The state of the player's home. Agents update it, windows and widgets read it, and raids are started through it.
class HomeGlobals {
public:
    explicit HomeGlobals(const GameServices& services);

    // Applies the styles first, because recipes and upgrades need them.
    void applySharedConfig(const MsgConfig::SharedConfig& config);

    const StylesLib& stylesLib() const { return m_stylesLib; }
    const UpgradesManager& upgradesManager() const { return m_upgradesManager; }
    MaterialsManager& materials() { return m_materials; }
    IncubatorInfo& incubator() { return m_incubator; }
    MergeInfo& merge() { return m_merge; }
    FactoryInfo& factory() { return m_factory; }
    SkillStudentInfo& skillStudent() { return m_skillStudent; }
    CollectionManager& collections() { return m_collections; }

    // The signal of a selection also fires when the selected object has changed.
    HomeCat* selectedCatOrNull() const { return m_selectedCat.objectOrNull(); }
    IObservable& selectedCatChanged() { return m_selectedCat.changed(); }
    void selectCat(HomeCat& cat) { m_selectedCat.select(cat); }
    void resetCatSelection() { m_selectedCat.reset(); }

    AbstractConstruction* selectedConstructionOrNull() const { return m_selectedConstruction.objectOrNull(); }
    IObservable& selectedConstructionChanged() { return m_selectedConstruction.changed(); }
    void selectConstruction(AbstractConstruction& construction) { m_selectedConstruction.select(construction); }
    void resetConstructionSelection() { m_selectedConstruction.reset(); }

    // Also returns false if there is no upgrade from this level.
    bool isLocalEnoughMaterialsForUpgrade(const AbstractConstruction& construction, int currentLevel) const;

    Quest* questOrNull() const { return m_quest.objectOrNull(); }
    IObservable& questChanged() { return m_quest.changed(); }

    // Returns whether the player has this amount. If not, it opens a window that says so.
    bool checkEnergy(int amount) const;

    void startBotRaid(UserId botId);
    void startRaid(UserId targetId);
    void startSelfRaid();

    // These are called by agents and widgets.
    void updateCat(HomeCat& cat);
    void removeCat(HomeCat& cat);
    void trackConstructionUpdate(AbstractConstruction& construction) {
        m_selectedConstruction.trackUpdate(construction, true);
    }
    void trackConstructionRemove(AbstractConstruction& construction) {
        m_selectedConstruction.trackUpdate(construction, false);
    }
    void updateQuest(Quest& quest) { m_quest.updateObject(quest); }
    void removeQuest(Quest& quest) { m_quest.removeObject(quest); }
    void updateDevGate(DevGate& gate) { m_devGate.updateObject(gate); }
    void removeDevGate(DevGate& gate) { m_devGate.removeObject(gate); }

private:
    DevGate* openGateOrNull(std::string_view operation) const;

    GameServices m_services;
    StylesLib m_stylesLib;
    UpgradesManager m_upgradesManager;
    MaterialsManager m_materials;
    IncubatorInfo m_incubator;
    MergeInfo m_merge;
    FactoryInfo m_factory;
    SkillStudentInfo m_skillStudent;
    ObjectSelection<HomeCat> m_selectedCat;
    ObjectSelection<AbstractConstruction> m_selectedConstruction;
    QuasiSingleton<Quest> m_quest{"HomeGlobals.quest", false};
    QuasiSingleton<DevGate> m_devGate{"devGate", true};
    CollectionManager m_collections;
};

} // namespace quintfell
