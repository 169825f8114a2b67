#pragma once

#include "core/collection/object_picker.h"
#include "core/observable/action_guard.h"
#include "game/home/incubator_info.h"
#include "servermodel/home/home_cat.h"

#include <cstdint>
#include <map>

namespace quintfell {

class Gamec;

// The expected result and the price of a merge.
struct MergeResult {
    // Returns 0 for a skill that doesn't exist.
    int skillLevel(int index) const;

    int level = 0;
    int expNum = 0;
    SkillLevels skills{};
    int speciesIdx = -1;
    int priceSouls = 0;
};

// The merge that the player is preparing. The second cat must have the same grade as the first.
class MergeInfo {
public:
    // The reason why no merge is possible. If there are several, the first of this list.
    enum class Obstacle { NO_MERGER, LOCKED, PRODUCT_READY, IN_PRODUCTION, NO_OTHER_CAT, NONE };

    MergeInfo(const Gamec& gamec, IncubatorInfo& incubator);

    // Fires at every step of the selection, and at every change of any cat or of the incubator.
    IObservable& changed() { return m_changed; }

    Incubator* mergerOrNull() const { return m_incubator.agentOrNull(); }
    HomeCat* firstCatOrNull() const { return m_firstCat.get(); }
    HomeCat* secondCatOrNull() const { return candidates().currentOrNull(); }
    bool isComplete() const { return mergerOrNull() && secondCatOrNull(); }
    Obstacle obstacle() const;

    int indexOfSecondCat() const { return candidates().indexOfCurrent(); }
    int secondCandidatesNum() const { return candidates().length(); }
    SwitchDirection secondCatLastSwitchDir() const { return candidates().lastSwitchDir(); }

    const MergeResult& result() const { return m_result; }

    void selectFirstCat(HomeCat& cat);
    void selectNextSecondCat() { step(&Picker::selectNextCyclic); }
    void selectPrevSecondCat() { step(&Picker::selectPrevCyclic); }

    // Sends the request, but at most once in five seconds, whatever the server answers.
    void startMerge();

private:
    friend class HomeGlobals;

    using Picker = ObjectPicker<HomeCat>;

    void updateCat(HomeCat& cat);
    void removeCat(HomeCat& cat);

    const Picker& candidates() const;
    void step(void (Picker::*move)());
    void refresh();

    const Gamec& m_gamec;
    IncubatorInfo& m_incubator;
    Ref<HomeCat> m_firstCat;
    // All cats that can merge, except the first cat. The keys are grades.
    std::map<std::int32_t, Picker> m_secondCatPickers;
    MergeResult m_result;
    ActionGuard m_mergeGuard;
    Signal m_changed;
    Subscription m_incubatorChanges;
};

} // namespace quintfell
