/*
 * Collects the registration functions of all binding groups into one call. The same factory passes
 * through each of them and receives their names and types, so a caller needs only
 * registerGameTypes. The calls are grouped roughly by the area of the game they belong to.
 */
#include "bindings/game_types.h"

#include "bindings/buildings/building_bindings.h"
#include "bindings/cats/cat_bindings.h"
#include "bindings/cats/ui_cat.h"
#include "bindings/common/common_bindings.h"
#include "bindings/map/map_bindings.h"
#include "bindings/modules/module_bindings.h"
#include "bindings/raid/raid_bindings.h"
#include "bindings/tournament/tournament_bindings.h"

namespace quintfell {

// A new group of bindings needs its call in this list; until something registers its names, the
// factory can't create those types.
void registerGameTypes(TypeFactory& factory) {
    registerProcessBindings(factory);
    registerQuestBindings(factory);
    registerRaidConditions(factory);
    registerToolLotBindings(factory);
    registerTutorialBindings(factory);
    registerUserBindings(factory);
    registerViewBindings(factory);

    registerHomeCatBindings(factory);
    registerMergeBindings(factory);
    registerSkillBindings(factory);
    // UICat is a control with a class of its own and not a table of words, so it is registered
    // directly under its name.
    UIControlBase::registerType<UICat>(factory, "ui/cat");

    registerActionToolBindings(factory);
    registerAttemptBindings(factory);
    registerJournalBindings(factory);
    registerMissionResultBindings(factory);
    registerRaidMissionBindings(factory);
    // The map and boss functions share the header map_bindings.h but live in separate sources.
    registerMapBindings(factory);
    registerBossBindings(factory);

    registerTournamentBindings(factory);

    registerCollectionBindings(factory);
    registerConstructionMenuBindings(factory);
    registerFactoryBindings(factory);
    registerUpgradeBindings(factory);

    // This block matches the declarations in module_bindings.h one for one.
    registerDailyBonusBindings(factory);
    registerLuckyBoxBindings(factory);
    registerFriendBindings(factory);
    registerGiftBindings(factory);
    registerInvitationBindings(factory);
    registerPaymentBindings(factory);
    registerPurchaseOfferBindings(factory);
    registerRemapBindings(factory);
    registerStarterPackBindings(factory);
}

} // namespace quintfell
