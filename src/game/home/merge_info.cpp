/*
 * Lets the player pair two cats and predicts the outcome before the merge starts. The first cat is
 * held apart, while other cats that can merge wait in one picker per grade, and the candidates
 * come from the picker of the first cat's grade. Changes of cats or of the choice end in
 * refresh(), which renews the prediction and fires the signal.
 */
#include "game/home/merge_info.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/math/numbers.h"
#include "servermodel/config/gamec.h"

namespace quintfell {

namespace {

MergeResult predictMerge(const HomeCat& first, const HomeCat& second, const Gamec& gamec) {
    // Levels are turned into total experience to combine both cats on one scale, and the sum is
    // split again below. If the total is 130 and the new level starts at 100, expNum is 30.
    const int totalExp = gamec.catMergeExp(gamec.catTotalExp(first.level(), first.expNum()),
                                           gamec.catTotalExp(second.level(), second.expNum()));
    const int level = gamec.catLevelFromTotalExp(totalExp);

    SkillLevels skills;
    for (int index = 0; index < SKILL_NUM; ++index)
        skills[index] = gamec.catMergeSkill(first.skillLevel(index), second.skillLevel(index));
    // The new level limits the skills, and the species is chosen from the limited ones, so this
    // must come before it.
    skills = Gamec::truncateSkills(skills, gamec.skillsNumAllowed(level));

    return {.level = level,
            .expNum = wrappedDifference(totalExp, gamec.catTotalExp(level, 0)),
            .skills = skills,
            .speciesIdx = gamec.indexOfMergedCatSpecies(level, skills),
            .priceSouls = gamec.mergePriceSouls(first.level(), second.level())};
}

} // namespace

int MergeResult::skillLevel(int index) const {
    const int* skill = entry(skills, index);
    return skill ? *skill : 0;
}

MergeInfo::MergeInfo(const Gamec& gamec, IncubatorInfo& incubator)
    : m_gamec(gamec),
      m_incubator(incubator),
      m_incubatorChanges(incubator.changed().addObserver([this] { m_changed.dispatch(); })) {}

// The first obstacle that applies wins, so a locked merger with a ready product reports LOCKED.
// NONE is also returned while no first cat is chosen, so it doesn't prove that a pair is complete.
MergeInfo::Obstacle MergeInfo::obstacle() const {
    const Incubator* merger = mergerOrNull();
    if (!merger)
        return Obstacle::NO_MERGER;
    if (merger->isLocked())
        return Obstacle::LOCKED;
    if (merger->isProductionReady())
        return Obstacle::PRODUCT_READY;
    if (merger->hasActiveProcess())
        return Obstacle::IN_PRODUCTION;
    return m_firstCat && !secondCatOrNull() ? Obstacle::NO_OTHER_CAT : Obstacle::NONE;
}

void MergeInfo::selectFirstCat(HomeCat& cat) {
    if (&cat == firstCatOrNull())
        return;
    if (!cat.canMerge()) {
        Logger::warning("[MergeInfo][selectFirstCat] cat can't merge");
        return;
    }
    // The former first cat returns to the candidates of its grade, or it couldn't be picked until
    // its next update. The new one leaves them, so that it isn't offered as its own partner.
    if (m_firstCat)
        m_secondCatPickers[m_firstCat->grade()].updateObject(m_firstCat);
    m_firstCat = cat;
    m_secondCatPickers[cat.grade()].removeObject(cat);
    refresh();
}

void MergeInfo::startMerge() {
    // The guard is asked only when the pair is complete.
    if (isComplete() && m_mergeGuard.check())
        mergerOrNull()->startMerge(*m_firstCat, *secondCatOrNull());
}

void MergeInfo::updateCat(HomeCat& cat) {
    if (!cat.canMerge()) {
        removeCat(cat);
        return;
    }
    // The first cat stays out of the pickers, but its change still needs a new prediction.
    if (&cat != firstCatOrNull())
        m_secondCatPickers[cat.grade()].updateObject(cat);
    refresh();
}

void MergeInfo::removeCat(HomeCat& cat) {
    if (&cat == firstCatOrNull())
        m_firstCat = nullptr;
    else
        m_secondCatPickers[cat.grade()].removeObject(cat);
    refresh();
}

const MergeInfo::Picker& MergeInfo::candidates() const {
    // Static, because the method returns a reference that must outlive the call.
    static const Picker none;
    return m_firstCat ? m_secondCatPickers.at(m_firstCat->grade()) : none;
}

void MergeInfo::step(void (Picker::*move)()) {
    if (!m_firstCat)
        return;
    (m_secondCatPickers[m_firstCat->grade()].*move)();
    refresh();
}

void MergeInfo::refresh() {
    const HomeCat* second = secondCatOrNull();
    m_result = second ? predictMerge(*m_firstCat, *second, m_gamec) : MergeResult{};
    m_changed.dispatch();
}

} // namespace quintfell
