/*
 * Feeds the windows for merging cats and for the incubator, and carries out their actions. The
 * merge link takes its facts from readyMerge, which yields a subject only for a complete merge,
 * and offers much the same words for the first cat, the second cat and the result. The merge
 * action goes to the merge info directly, so it also works while the merge is incomplete. The
 * incubator link and action share the lookup homeIncubator.
 */
#include "bindings/cats/cat_bindings.h"
#include "bindings/cats/cat_request.h"
#include "bindings/query.h"
#include "core/text/concat.h"
#include "game/home/home_globals.h"
#include "game/home/merge_info.h"
#include "servermodel/config/gamec.h"
#include "servermodel/home/constructions.h"
#include "ui/state/ui_options.h"
#include "ui/text/time_format.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

namespace {

// A merge for which the merger and both cats are known.
struct ReadyMerge {
    // The members are references, so the struct owns nothing and must not outlive the merge info
    // and the cats behind it.
    const MergeInfo& info;
    const Incubator& merger;
    const HomeCat& first;
    const HomeCat& second;
    const MergeResult& result;
};

std::optional<ReadyMerge> readyMerge(const Query& q) {
    const MergeInfo& info = q.home().merge();
    // This test has to come first: the merger and both cats are dereferenced below on the word of
    // isComplete() alone.
    if (!info.isComplete())
        return std::nullopt;
    return ReadyMerge{info, *info.mergerOrNull(), *info.firstCatOrNull(), *info.secondCatOrNull(), info.result()};
}

// Returns the level of the skill "skillIdx", for a cat or for the result of a merge.
int levelOfSkill(const auto& cat, const Query& q) {
    return cat.skillLevel(q.integer("skillIdx"));
}

// Takes two numbers instead of a cat, because a HomeCat gives them through methods and a
// MergeResult through fields.
void pushExpStats(int level, int expNum, Query& q) {
    q.push(q.gamec().catExpStats(level, expNum));
}

void voteExpMaxedOut(int level, int expNum, Query& q) {
    q.vote(q.gamec().isCatExpMaxedOut(level, expNum));
}

// The index counts from 0 and the display from 1, so index 0 among 5 candidates gives "1/5".
void pushCandidateCounter(ReadyMerge& m, Query& q) {
    q.push(concat(m.info.indexOfSecondCat() + 1, "/", m.info.secondCandidatesNum()));
}

// Pushes the cat that the merge would produce. It has the id and direction of the second cat, so that both walk in and
// out together.
void pushResultView(ReadyMerge& m, Query& q) {
    // The result holds a species index while catRequest takes a species name, so gamec translates
    // it first.
    q.push(catRequest(q.gamec().catSpeciesName(m.result.speciesIdx), m.result.level, m.second.id(),
                      m.info.secondCatLastSwitchDir()));
}

// The first cat is sent with direction NONE, which catRequest turns into "none", so UICat changes
// it in place. The second cat and the result carry the direction of the last switch and can
// therefore walk in. As with a single cat, a skill level of 0 counts as not having the skill.
const LinkType<std::optional<ReadyMerge>, Query> UILinkMerge{
    .name = "link/merge",
    .logName = "UILinkMerge",
    .watch = [](Query& q) { q.watch(q.home().merge().changed()); },
    .subject = readyMerge,
    .words{
        {"firstCatLevel", [](auto& m, Query& q) { q.push(m.first.level()); }},
        {"firstCatExpStats", [](auto& m, Query& q) { pushExpStats(m.first.level(), m.first.expNum(), q); }},
        {"firstCatIsExpMaxedOut", [](auto& m, Query& q) { voteExpMaxedOut(m.first.level(), m.first.expNum(), q); }},
        {"firstCatHasSkill", [](auto& m, Query& q) { q.vote(levelOfSkill(m.first, q) != 0); }},
        {"firstCatSkillLevel", [](auto& m, Query& q) { q.push(levelOfSkill(m.first, q)); }},
        {"firstCatSpeciesIdx", [](auto& m, Query& q) { q.push(m.first.speciesIdx()); }},
        {"firstCatView", [](auto& m, Query& q) { q.push(catRequest(m.first, SwitchDirection::NONE)); }},
        {"secondCatLevel", [](auto& m, Query& q) { q.push(m.second.level()); }},
        {"secondCatExpStats", [](auto& m, Query& q) { pushExpStats(m.second.level(), m.second.expNum(), q); }},
        {"secondCatIsExpMaxedOut", [](auto& m, Query& q) { voteExpMaxedOut(m.second.level(), m.second.expNum(), q); }},
        {"secondCatHasSkill", [](auto& m, Query& q) { q.vote(levelOfSkill(m.second, q) != 0); }},
        {"secondCatSkillLevel", [](auto& m, Query& q) { q.push(levelOfSkill(m.second, q)); }},
        {"secondCatSpeciesIdx", [](auto& m, Query& q) { q.push(m.second.speciesIdx()); }},
        {"secondCatCounter", pushCandidateCounter},
        {"secondCatView", [](auto& m, Query& q) { q.push(catRequest(m.second, m.info.secondCatLastSwitchDir())); }},
        {"resultCatLevel", [](auto& m, Query& q) { q.push(m.result.level); }},
        {"resultCatExpStats", [](auto& m, Query& q) { pushExpStats(m.result.level, m.result.expNum, q); }},
        {"resultCatIsExpMaxedOut", [](auto& m, Query& q) { voteExpMaxedOut(m.result.level, m.result.expNum, q); }},
        {"resultCatHasSkill", [](auto& m, Query& q) { q.vote(levelOfSkill(m.result, q) != 0); }},
        {"resultCatSkillLevel", [](auto& m, Query& q) { q.push(levelOfSkill(m.result, q)); }},
        {"resultCatSpeciesIdx", [](auto& m, Query& q) { q.push(m.result.speciesIdx); }},
        {"resultCatView", pushResultView},
        {"mergePriceSouls", [](auto& m, Query& q) { q.push(m.result.priceSouls); }},
        {"isInProduction", [](auto& m, Query& q) { q.vote(m.merger.hasActiveProcess()); }},
        {"isProductReady", [](auto& m, Query& q) { q.vote(m.merger.isProductionReady()); }},
    },
};

// Turns the present obstacle into a window. Four of the window names are texts of the query, so
// whoever sets up the action chooses them: IN_PRODUCTION, for example, opens the window named
// under "inProductionWindow". The locked window has a fixed name from UIOptions. The switch has no
// default, so a new Obstacle value opens nothing until it gets a case here.
void openMergeWindow(const Query& q) {
    using enum MergeInfo::Obstacle;
    const MergeInfo& merge = q.home().merge();
    const auto openByKey = [&q](std::string_view key) { q.windows().openWindow(q.text(key)); };
    switch (merge.obstacle()) {
    case NO_MERGER:
        return q.warn(concat("no merger found for action: ", q.word()));
    case PRODUCT_READY:
        return openByKey("productReadyWindow");
    case IN_PRODUCTION:
        return openByKey("inProductionWindow");
    case NO_OTHER_CAT:
        return openByKey("noOtherCatWindow");
    case NONE:
        return openByKey("idleWindow");
    case LOCKED:
        // The level that unlocks the merger goes along as an argument for the window. This case
        // counts on a merger being there; its absence has its own case, NO_MERGER.
        q.windows().openWindow(UIOptions::LOCKED_FEATURE_WINDOW, {},
                               Archive().with("^levelToUnlock", merge.mergerOrNull()->playerLevelToUnlock()));
    }
}

// Has no subject, so "openWindow" can run without a complete merge, as it must to report a missing
// merger or second cat.
const ActionType<void, Query> MergeAction{
    .name = "action/merge",
    .logName = "MergeAction",
    .words{
        {"selectPrevSecondCat", [](const Query& q) { q.home().merge().selectPrevSecondCat(); }},
        {"selectNextSecondCat", [](const Query& q) { q.home().merge().selectNextSecondCat(); }},
        {"start", [](const Query& q) { q.home().merge().startMerge(); }},
        {"openWindow", openMergeWindow},
    },
};

Incubator* homeIncubator(const Query& q) {
    return q.home().incubator().agentOrNull();
}

void watchIncubator(Query& q) {
    q.watch(q.home().incubator().changed());
    // Just these two words show a time and need a format. The warning belongs here because
    // pushProductionTime skips a missing format silently, so a new time word has to be added to
    // this test as well.
    if ((q.word() == "productionTime" || q.word() == "nextProductionTime") && !q.keys().hasKey("timeFormat"))
        q.warn("time format is missing");
}

// Pushes nothing without a format. The format takes a double, which holds whole milliseconds
// exactly up to 2^53.
void pushProductionTime(std::uint64_t milliseconds, Query& q) {
    if (const auto format = q.keys().getObject<ITimeFormat>("timeFormat"))
        q.push(format->format(static_cast<double>(milliseconds)));
}

// The two times have different sources: "productionTime" reads processDuration(), while
// "nextProductionTime" reads the method of the same name.
const LinkType<Incubator*, Query> UILinkIncubator{
    .name = "link/incubator",
    .logName = "UILinkIncubator",
    .watch = watchIncubator,
    .subject = homeIncubator,
    .words{
        {"catLevel", [](auto& incubator, Query& q) { q.push(incubator.catLevel()); }},
        {"nextCatLevel", [](auto& incubator, Query& q) { q.push(incubator.nextCatLevel()); }},
        {"productionTime", [](auto& incubator, Query& q) { pushProductionTime(incubator.processDuration(), q); }},
        {"nextProductionTime",
         [](auto& incubator, Query& q) { pushProductionTime(incubator.nextProductionTime(), q); }},
        {"newCatPriceSouls", [](auto& incubator, Query& q) { q.push(incubator.soulsForCat()); }},
        {"isInProduction", [](auto& incubator, Query& q) { q.vote(incubator.hasActiveProcess()); }},
    },
};

const ActionType<Incubator*, Query> IncubatorAction{
    .name = "action/incubator",
    .logName = "IncubatorAction",
    .subject = homeIncubator,
    .missing = [](const Query& q) { q.warn("agent not found"); },
    .words{
        {"start", [](auto& incubator, const Query&) { incubator.startProduction(); }},
        {"collect", [](auto& incubator, const Query&) { incubator.collectProduct(); }},
    },
};

} // namespace

// The tables are local to this file, so a new one has to be added to this call to be registered.
void registerMergeBindings(TypeFactory& factory) {
    registerTables(factory, UILinkMerge, MergeAction, UILinkIncubator, IncubatorAction);
}

} // namespace quintfell
