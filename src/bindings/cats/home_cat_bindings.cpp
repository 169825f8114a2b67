/*
 * Lets windows show the home's selected cat, the medicines that can cure it and some limits and
 * prices from the game config, and lets them act on the cat and the medicines. The two cat tables
 * start from selectedCat, and the two medicine tables start from medicineForSelectedCat, which
 * itself asks selectedCat. The words then answer with push for a value or vote for a yes or no.
 * Choosing a cat here for a merge or as a student sets the state that the merge and skill bindings
 * read.
 */
#include "bindings/cats/cat_bindings.h"
#include "bindings/query.h"
#include "bindings/timer_request.h"
#include "core/text/concat.h"
#include "game/home/home_globals.h"
#include "game/inventory.h"
#include "servermodel/config/gamec.h"
#include "servermodel/home/home_cat.h"
#include "servermodel/home/tools.h"

namespace quintfell {

namespace {

// Null when no cat is selected, so code that dereferences the result must already know that there
// is a cat.
HomeCat* selectedCat(const Query& q) {
    return q.home().selectedCatOrNull();
}

// The experience words pass level and expNum together, because gamec needs both. A skill level of
// 0 counts as not having the skill: level 0 votes no on "hasSkill", level 3 votes yes.
const LinkType<HomeCat*, Query> UILinkHomeCat{
    .name = "link/homecat",
    .logName = "UILinkHomeCat",
    .watch = [](Query& q) { q.watch(q.home().selectedCatChanged()); },
    .subject = selectedCat,
    .words{
        {"level", [](auto& cat, Query& q) { q.push(cat.level()); }},
        {"expStats", [](auto& cat, Query& q) { q.push(q.gamec().catExpStats(cat.level(), cat.expNum())); }},
        {"isExpMaxedOut", [](auto& cat, Query& q) { q.vote(q.gamec().isCatExpMaxedOut(cat.level(), cat.expNum())); }},
        {"isInjured", [](auto& cat, Query& q) { q.vote(cat.catState() == HomeCatState::Injured); }},
        {"isInComa", [](auto& cat, Query& q) { q.vote(cat.catState() == HomeCatState::InComa); }},
        {"timer", [](auto& cat, Query& q) { q.push(timerRequest(cat.timer())); }},
        {"canMerge", [](auto& cat, Query& q) { q.vote(cat.canMerge()); }},
        {"isSkillable", [](auto& cat, Query& q) { q.vote(cat.isSkillable()); }},
        {"hasSkill", [](auto& cat, Query& q) { q.vote(cat.skillLevel(q.integer("skillIdx")) != 0); }},
        {"skillLevel", [](auto& cat, Query& q) { q.push(cat.skillLevel(q.integer("skillIdx"))); }},
    },
};

// An unfit cat causes a warning and leaves the merge as it was. A fit one becomes the first cat;
// the second is switched through "action/merge".
void selectForMerge(HomeCat& cat, const Query& q) {
    if (!cat.canMerge())
        return q.warn("cat can't merge");
    q.home().merge().selectFirstCat(cat);
}

void selectAsStudent(HomeCat& cat, const Query& q) {
    if (!cat.isSkillable())
        return q.warn("cat isn't skillable");
    q.home().skillStudent().selectCat(cat);
}

const ActionType<HomeCat*, Query> HomeCatAction{
    .name = "action/homecat",
    .logName = "HomeCatAction",
    .subject = selectedCat,
    .missing = [](const Query& q) { q.warn(concat("no cat found for action: ", q.word())); },
    .words{
        {"selectForMerge", selectForMerge},
        {"selectAsStudent", selectAsStudent},
    },
};

// Returns the medicine at "index" among those that can cure the selected cat. Returns null if no cat is selected.
std::shared_ptr<HomeCatTool> medicineForSelectedCat(const Query& q) {
    return entry(q.inventory().getMedicineFor(selectedCat(q)), q.integer("index"));
}

// Two signals are watched because the medicines on offer depend on both the selected cat and the
// inventory. A listed medicine with num() 0 is still a subject, so its name and icons can be shown
// while "isEmpty" votes yes.
const LinkType<std::shared_ptr<HomeCatTool>, Query> UILinkMedicine{
    .name = "link/medicine",
    .logName = "UILinkMedicine",
    .watch = [](Query& q) { q.watch(q.home().selectedCatChanged(), q.inventory().changed()); },
    .subject = medicineForSelectedCat,
    .words{
        {"isEmpty", [](auto& medicine, Query& q) { q.vote(medicine.num() == 0); }},
        {"num", [](auto& medicine, Query& q) { q.push(medicine.num()); }},
        {"name", [](auto& medicine, Query& q) { q.push(medicine.desc().name); }},
        {"icon56", [](auto& medicine, Query& q) { q.push(medicine.desc().icon56); }},
        {"icon80", [](auto& medicine, Query& q) { q.push(medicine.desc().icon80); }},
        {"button56", [](auto& medicine, Query& q) { q.push(UIButtonUpdateRequest{medicine.desc().icon56}); }},
        {"button80", [](auto& medicine, Query& q) { q.push(UIButtonUpdateRequest{medicine.desc().icon80}); }},
    },
};

// Both words dereference selectedCat on the strength of having a medicine, since
// medicineForSelectedCat returns null when no cat is selected. Keep that rule if the lookup
// changes.
const ActionType<std::shared_ptr<HomeCatTool>, Query> MedicineAction{
    .name = "action/medicine",
    .logName = "MedicineAction",
    .subject = medicineForSelectedCat,
    .missing = [](const Query& q) { q.warn(concat("tool not found: index=", q.integer("index"))); },
    .words{
        {"use", [](auto& medicine, const Query& q) { medicine.applyOn(*selectedCat(q)); }},
        {"selectLot",
         [](auto& medicine, const Query& q) { q.inventory().selectHomeCatToolAsLot(medicine, *selectedCat(q)); }},
    },
};

// Needs no subject and watches no signal: the numbers are treated as fixed.
const LinkType<void, Query> UILinkGamec{
    .name = "link/gamec",
    .logName = "UILinkGamec",
    .words{
        {"minCatsNum", [](Query& q) { q.push(q.gamec().minCatsNum()); }},
        {"minCatsNumToMerge", [](Query& q) { q.push(q.gamec().minCatsNumToMerge()); }},
        {"maxCatsNum", [](Query& q) { q.push(q.gamec().maxCatsNum()); }},
        {"raidEnergyPrice", [](Query& q) { q.push(q.gamec().raidEnergyPrice()); }},
        {"bossEnergyPrice", [](Query& q) { q.push(q.gamec().bossEnergyPrice()); }},
    },
};

} // namespace

void registerHomeCatBindings(TypeFactory& factory) {
    registerTables(factory, UILinkHomeCat, HomeCatAction, UILinkMedicine, MedicineAction, UILinkGamec);
}

} // namespace quintfell
