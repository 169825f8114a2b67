#pragma once

#include "core/text/enum_names.h"

#include <cstdint>

namespace quintfell {

// The classes of the home's items, as the client distinguishes them. The descriptor of an item's type names its class.
enum class HomeItemClass : std::int32_t {
    none = 0,
    cat = 1,
    devGate = 2,
    fish = 3,
    coins = 4,
    incubator = 5,
    playerLevel = 6,
    obsolete__merger = 7,
    journalEntry = 8,
    souls = 9,
    injuryMedicine = 10,
    comaMedicine = 11,
    boss = 12,
    raidTool = 13,
    toolFactory = 14,
    stars = 15,
    collectionBuilder = 16,
    collection = 17,
    tournamentController = 18,
    tournamentCup = 19,
    bootstrap = 20,
    hint = 21,
    quest = 22,
    dailyBonus = 23,
    luckyBox = 24,
    energy = 25,
    giftController = 26,
    giftBox = 27,
    bonusBox = 28,
    starterPack = 29,
    purchaseOffers = 30,
};
extern const EnumNames<HomeItemClass> HOME_ITEM_CLASS_NAMES;

// The server's own item types, which are finer than the classes. In the client they are only for the console and for
// reports; no rule of the game may depend on them.
enum class HomeItemType : std::int32_t {
    debug_none = 0,
    debug_bootstrap = 1,
    debug_playerLevel = 2,
    debug_fish = 3,
    debug_coins = 4,
    debug_cat = 5,
    debug_incubator = 6,
    debug_obsolete__merger = 7,
    debug_commonInjuryMedicine = 8,
    debug_premiumInjuryMedicine = 9,
    debug_comaMedicine = 10,
    debug_stars = 11,
    debug_journalEntry = 12,
    debug_devGate = 13,
    debug_souls = 14,
    debug_boss = 15,
    debug_hoopNet = 16,
    debug_claws = 17,
    debug_pepper = 18,
    debug_poison = 19,
    debug_toolFactory = 20,
    debug_collectionBuilder = 21,
    debug_collectionTools = 22,
    debug_collectionLuck = 23,
    debug_collectionPaint = 24,
    debug_collectionToxic = 25,
    debug_collectionTailor = 26,
    debug_collectionSuper = 27,
    debug_collectionEpic = 28,
    debug_tournamentController = 29,
    debug_tournamentWatcher = 30,
    debug_tournamentCup = 31,
    debug_matching = 32,
    debug_questLine = 33,
    debug_questCollectFish = 34,
    debug_questCollectSouls = 35,
    debug_questGetNewCat = 36,
    debug_questDefeatBoss = 37,
    debug_hintHealingAndRevenge = 38,
    debug_dailyBonus = 39,
    debug_luckyBox = 40,
    debug_energy = 41,
    debug_giftController = 42,
    debug_giftBox = 43,
    debug_facebookLinkBonus = 44,
    debug_starterPack = 45,
    debug_purchaseOffers = 46,
};
extern const EnumNames<HomeItemType> HOME_ITEM_TYPE_NAMES;

// The health of one of the player's cats.
enum class HomeCatState : std::int32_t {
    Normal = 0,
    Injured = 1,
    InComa = 2,
};
extern const EnumNames<HomeCatState> HOME_CAT_STATE_NAMES;

// Events at home that the server reports beside the changed items.
enum class HomeNotificationType : std::int32_t {
    PlayerLevelUp = 1,
    InjuryTherapy = 2,
    ComaTherapy = 3,
    NotEnoughFish = 4,
    NotEnoughCoins = 5,
    NotEnoughSouls = 6,
    TooManyCatsToIncubate = 7,
    TooFewCatsToMerge = 8,
    NoArmyForRaid = 9,
    MergeStarted = 10,
    CatBorn = 11,
    NotEnoughFishForAttack = 12,
    BossDefeated = 13,
    BossSurvived = 14,
    NotEnoughStars = 15,
    ItemProduced = 16,
    NoArmyForBossAttack = 17,
    CollectionBuilt = 18,
    UpgradeComplete = 19,
    LuckyBoxOpened = 20,
    NotEnoughEnergy = 21,
    RaidSpent = 22,
    RaidActionProfit = 23,
    RaidActionPenalty = 24,
    PurchaseOfferActivated = 25,
};
extern const EnumNames<HomeNotificationType> HOME_NOTIFICATION_TYPE_NAMES;

} // namespace quintfell
