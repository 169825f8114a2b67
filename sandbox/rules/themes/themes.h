#pragma once

#include <array>

namespace quintfell::rules {

struct RuleBook;

void addPlayerLevel(RuleBook& book);
void addPurse(RuleBook& book);
void addEnergy(RuleBook& book);
void addCats(RuleBook& book);
void addMedicines(RuleBook& book);
void addIncubator(RuleBook& book);
void addSoulStorage(RuleBook& book);
void addToolFactory(RuleBook& book);
void addCollections(RuleBook& book);
void addRaids(RuleBook& book);
void addRaidAttempts(RuleBook& book);
void addRaidTools(RuleBook& book);
void addJournal(RuleBook& book);
void addMatching(RuleBook& book);
void addBoss(RuleBook& book);
void addTournament(RuleBook& book);
void addQuests(RuleBook& book);
void addFriends(RuleBook& book);
void addTutorial(RuleBook& book);
void addDailyBonus(RuleBook& book);
void addBonusBoxes(RuleBook& book);
void addLuckyBox(RuleBook& book);
void addGifts(RuleBook& book);
void addStarterPack(RuleBook& book);
void addPurchaseOffers(RuleBook& book);
void addCheats(RuleBook& book);

// Each theme is one file in this folder or below. The themes are refreshed in this order, so a theme that gives goods
// while it is refreshed must stand above the themes that show them. The bonus boxes extend rules of the quests and the
// daily bonus, so they must stand below these.
// clang-format off
inline constexpr std::array THEMES{
    addPlayerLevel,
    addPurse,
    addEnergy,
    addCats,
    addMedicines,
    addIncubator,
    addSoulStorage,
    addToolFactory,
    addCollections,
    addRaids,
    addRaidAttempts,
    addRaidTools,
    addJournal,
    addMatching,
    addBoss,
    addTournament,
    addQuests,
    addFriends,
    addTutorial,
    addDailyBonus,
    addBonusBoxes,
    addLuckyBox,
    addGifts,
    addStarterPack,
    addPurchaseOffers,
    addCheats,
};
// clang-format on

} // namespace quintfell::rules
