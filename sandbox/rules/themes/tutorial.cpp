// A new player sees the intro, and then one lesson after the other. The state of the hint is the number of its lesson,
// counted from 1, and chooses the script.
#include "sandbox/rules/rule_book.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/themes.h"

#include <algorithm>
#include <utility>

namespace quintfell::rules {
namespace {

constexpr Type HINT = Type::debug_hintHealingAndRevenge;

bool hasNoInjuredCat(Turn& turn) {
    return std::ranges::none_of(turn.home.all(Type::debug_cat),
                                [](const Item* cat) { return healthOf(*cat) == HomeCatState::Injured; });
}

bool hasNoFirstRewardToClaim(Turn& turn) {
    Item& quest = turn.home.the(Type::debug_questCollectFish);
    return quest.state > 1 || !quest.flags["isCompleted"];
}

bool hasUsedIncubator(Turn& turn) {
    return turn.home.the(Type::debug_incubator).timer || turn.player.deeds["merge"] + turn.player.deeds["hatch"] > 0;
}

bool awaitsNoFirstKitten(Turn& turn) {
    return turn.home.the(Type::debug_incubator).hidden.empty() || turn.player.deeds["hatch"] > 0;
}

struct Lesson {
    std::string_view name;
    bool (*isNeedless)(Turn&); // also true if the player has done it without the lesson
    bool endsWithReport = false;
};

constexpr Lesson LESSONS[] = {
    {"welcome", nullptr, true},           //
    {"cure", hasNoInjuredCat},            //
    {"quest", hasNoFirstRewardToClaim},   //
    {"merge", hasUsedIncubator},          //
    {"hatch", awaitsNoFirstKitten, true}, //
    {"map", nullptr, true},               //
    {"kitten", awaitsNoFirstKitten},      //
};

const Lesson* lessonOf(const Item& hint) {
    return hint.state >= 1 && hint.state <= std::ssize(LESSONS) ? &LESSONS[hint.state - 1] : nullptr;
}

void refreshLessons(Turn& turn) {
    for (Item* hint : turn.home.all(HINT)) {
        while (lessonOf(*hint) && lessonOf(*hint)->isNeedless && lessonOf(*hint)->isNeedless(turn))
            ++hint->state;
        if (!lessonOf(*hint))
            turn.home.remove(*hint);
    }
}

// Continues with the lesson of that number. 0 ends the lessons.
void cheatLesson(Turn& turn, std::int32_t num) {
    const std::vector<Item*> hints = turn.home.all(HINT);
    (hints.empty() ? turn.home.add(HINT) : *hints.front()).state = num;
}

// Puts all cats on the same level. So any cat that a hint points at can learn a skill, and any two can merge into one
// of the next grade.
void beginLessons(Turn& turn) {
    for (Item* cat : turn.home.all(Type::debug_cat))
        cat->num1 = numbers("homes.noviceCatLevel").integer();
    turn.home.add(HINT);
}

void restartInjuries(Turn& turn, const Numbers& time) {
    for (Item* cat : turn.home.all(Type::debug_cat))
        if (healthOf(*cat) == HomeCatState::Injured)
            turn.startTimer(*cat, time.duration());
}

void beginIntro(Turn& turn) {
    turn.home.add(Type::debug_bootstrap).bit = true;
    restartInjuries(turn, numbers("homes.introInjuryTime"));
}

void endIntro(Turn& turn, Item& bootstrap, const Action&) {
    if (std::exchange(bootstrap.bit, false))
        restartInjuries(turn, numbers("cats.injuryTime"));
}

// Starts the intro and the lessons, unless the player has played before.
void welcomeNovice(Turn& turn) {
    if (turn.player.isGrown || turn.player.lastLogin != 0)
        return;
    if (turn.brings(Surprise::INTRO))
        beginIntro(turn);
    if (turn.brings(Surprise::HINTS))
        beginLessons(turn);
}

} // namespace

void addTutorial(RuleBook& book) {
    book.describe(Type::debug_bootstrap, HomeItemClass::bootstrap);
    Descriptor hints = book.describe(HINT, HomeItemClass::hint);
    std::int32_t state = 0;
    for (const Lesson& lesson : LESSONS)
        hints.resource("style", "conf_hint_script_" + std::string(lesson.name), ++state);

    book.moveIn.emplace_back("tutorial", welcomeNovice);
    book.refresh.emplace_back(refreshLessons);
    book.actions[{Type::debug_bootstrap, ActionChoice::MarkRead}] = endIntro;
    book.actions[{HINT, ActionChoice::Default}] = [](Turn&, Item& hint, const Action&) {
        if (lessonOf(hint)->endsWithReport)
            ++hint.state;
    };
    book.cheats[HINT] = cheatLesson;
}

} // namespace quintfell::rules
