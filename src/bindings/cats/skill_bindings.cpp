/*
 * Supplies the windows in which a cat learns and upgrades skills. Descriptions and tooltips of
 * skills come from the world's skill list and need no cat. Levels, prices and the cat's view come
 * from the current student, which SkillStudentInfo holds and which selectAsStudent in the home cat
 * bindings can set. The actions either change that student's skills or move on to another student.
 */
#include "bindings/cats/cat_bindings.h"
#include "bindings/cats/cat_request.h"
#include "bindings/query.h"
#include "core/text/concat.h"
#include "game/home/home_globals.h"
#include "game/home/skill_list.h"
#include "game/home/skill_student_info.h"
#include "servermodel/config/game_options.h"
#include "servermodel/config/gamec.h"

namespace quintfell {

namespace {

void watchSkillList(Query& q) {
    q.watch(q.world().skills().updated());
}

// Null if the list has no such skill. The key here is "index", whereas the words that ask a cat
// for its skill level use "skillIdx".
const SkillDesc* indexedSkill(const Query& q) {
    return q.world().skills().getSkillIfExist(q.integer("index"));
}

void pushTextOffset(const SkillDesc& skill, Query& q) {
    q.push(UIPosition{skill.text56Offset.x, skill.text56Offset.y});
}

const LinkType<const SkillDesc*, Query> UILinkSkill{
    .name = "link/skill",
    .logName = "UILinkSkill",
    .watch = watchSkillList,
    .subject = indexedSkill,
    .words{
        {"icon56", [](auto& skill, Query& q) { q.push(skill.icon56); }},
        {"icon56Empty", [](auto& skill, Query& q) { q.push(skill.icon56Empty); }},
        {"text56Offset", pushTextOffset},
        {"icon116", [](auto& skill, Query& q) { q.push(skill.icon116); }},
        {"name", [](auto& skill, Query& q) { q.push(skill.name); }},
        {"nameUpperCase", [](auto& skill, Query& q) { q.push(skill.nameUpperCase); }},
    },
};

// Picks the style by the skill's place, with both limits included. With topIndex 1 and bottomIndex
// 4, index 1 gets "styleTop", 2 and 3 get "styleMiddle", and 4 gets "styleBottom". The top is
// tested first, so it wins when an index meets both limits.
std::string skillTooltipStyle(const Query& q) {
    if (q.integer("index") <= q.integer("topIndex"))
        return q.text("styleTop");
    return q.text(q.integer("index") >= q.integer("bottomIndex") ? "styleBottom" : "styleMiddle");
}

// Style and description go out together in one UITooltip, so this link has a single answer
// function instead of a table of words. Without a skill nothing is pushed.
void pushSkillTooltip(Query& q) {
    if (const SkillDesc* skill = indexedSkill(q))
        q.push(UITooltip{skillTooltipStyle(q), skill->tooltipDesc});
}

const LinkType<void, Query> UILinkSkillTooltip{
    .name = "link/skilltooltip",
    .logName = "UILinkSkillTooltip",
    .watch = watchSkillList,
    .answer = pushSkillTooltip,
};

SkillStudentInfo& students(const Query& q) {
    return q.home().skillStudent();
}

// The stat is dereferenced at once, so the list must contain STATS_ID_STARS.
GameStat& stars(const Query& q) {
    return *q.world().statsList().accessStats(GameOptions::STATS_ID_STARS);
}

// The stars are watched along with the student because "hasEnoughStars" depends on both. A price
// equal to the balance is enough: 5 stars pay for an upgrade that costs 5. The counter adds 1 to
// an index that starts at 0, so the first of 3 cats shows "1/3". Note that "canLearnSkill" asks
// about the cat's first skill and doesn't read "skillIdx".
const LinkType<HomeCat*, Query> UILinkSkillStudent{
    .name = "link/student",
    .logName = "UILinkSkillStudent",
    .watch = [](Query& q) { q.watch(students(q).changed(), stars(q).changed()); },
    .subject = [](const Query& q) { return students(q).catOrNull(); },
    .words{
        {"level", [](auto& cat, Query& q) { q.push(cat.level()); }},
        {"expStats", [](auto& cat, Query& q) { q.push(q.gamec().catExpStats(cat.level(), cat.expNum())); }},
        {"isExpMaxedOut", [](auto& cat, Query& q) { q.vote(q.gamec().isCatExpMaxedOut(cat.level(), cat.expNum())); }},
        {"counter", [](auto&, Query& q) { q.push(concat(students(q).indexOfCat() + 1, "/", students(q).catsNum())); }},
        {"skillLevel", [](auto& cat, Query& q) { q.push(cat.skillLevel(q.integer("skillIdx"))); }},
        {"canLearnSkill", [](auto& cat, Query& q) { q.vote(cat.isReadyToLearnFirstSkill()); }},
        {"hasSkill", [](auto& cat, Query& q) { q.vote(cat.skillLevel(q.integer("skillIdx")) != 0); }},
        {"skillUpgradePriceStars", [](auto& cat, Query& q) { q.push(cat.skillUpgradePriceStars()); }},
        {"hasEnoughStars", [](auto& cat, Query& q) { q.vote(cat.skillUpgradePriceStars() <= stars(q).realValue()); }},
        {"speciesIdx", [](auto& cat, Query& q) { q.push(cat.speciesIdx()); }},
        {"catView", [](auto& cat, Query& q) { q.push(catRequest(cat, students(q).lastSwitchDir())); }},
    },
};

// Both words take the skill from "skillIdx" and apply to the student that "link/student" shows,
// since the two tables use the same lookup.
const ActionType<HomeCat*, Query> SkillAction{
    .name = "action/skill",
    .logName = "SkillAction",
    .subject = [](const Query& q) { return students(q).catOrNull(); },
    .missing = [](const Query& q) { q.warn("student not found"); },
    .words{
        {"learn", [](auto& cat, const Query& q) { cat.learnSkill(q.integer("skillIdx")); }},
        {"upgrade", [](auto& cat, const Query& q) { cat.upgradeSkill(q.integer("skillIdx")); }},
    },
    .run = [](HomeCat&, const Query& q) { q.warn(concat("unkown action: ", q.word())); },
};

// Works on the list of students, not on one cat, so it has no subject. The link's "catView" reads
// the direction of the last switch to choose how the cats walk.
const ActionType<void, Query> SelectStudent{
    .name = "action/selectstudent",
    .logName = "SelectStudent",
    .words{
        {"next", [](const Query& q) { students(q).selectNext(); }},
        {"prev", [](const Query& q) { students(q).selectPrev(); }},
    },
};

} // namespace

void registerSkillBindings(TypeFactory& factory) {
    registerTables(factory, UILinkSkill, UILinkSkillTooltip, UILinkSkillStudent, SkillAction, SelectStudent);
}

} // namespace quintfell
