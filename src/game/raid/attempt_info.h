#pragma once

#include "core/collection/conditional_set.h"
#include "core/collection/object_picker.h"
#include "core/collection/object_selection.h"
#include "core/observable/action_guard.h"
#include "game/game_services.h"
#include "servermodel/raid/raid_targets.h"

namespace quintfell {

// The common part of thefts and attacks: the possible targets, the selected one, and the cat that would make the
// attempt. The next attempt is allowed when the server has sent a change of a target or a cat, or after five seconds.
template <class Target>
class AttemptInfo {
public:
    void updateVisitorCat(VisitorCat& cat) {
        if (!cat.isActive())
            return removeVisitorCat(cat);
        m_guard.reset();
        m_cats.updateObject(cat);
    }

    void removeVisitorCat(VisitorCat& cat) {
        m_guard.reset();
        m_cats.removeObject(cat);
    }

    bool hasNothingToDo(bool canGoToNextRoom) const {
        return m_cats.length() == 0 || (!m_targets.hasAny() && !canGoToNextRoom);
    }

protected:
    void track(Target& target, bool canBeTried) {
        m_guard.reset();
        m_targets.update(target, canBeTried);
        m_selection.trackUpdate(target, canBeTried);
    }

    ObjectSelection<Target> m_selection;
    ObjectPicker<VisitorCat> m_cats;
    ActionGuard m_guard;

private:
    ConditionalSet<Target> m_targets;
};

class TheftInfo : public AttemptInfo<FishBox> {
public:
    // Also fires when the selected box itself has changed.
    IObservable& targetChanged() { return m_selection.changed(); }
    FishBox* targetOrNull() const { return m_selection.objectOrNull(); }
    void selectTarget(FishBox& box) { m_selection.select(box); }
    void resetTarget() { m_selection.reset(); }

    IObservable& thiefChanged() { return m_cats.changed(); }
    VisitorCat* thiefOrNull() const { return m_cats.currentOrNull(); }
    SwitchDirection lastThiefSwitchDir() const { return m_cats.lastSwitchDir(); }
    void selectNextThief() { m_cats.selectNextCyclic(); }
    void selectPrevThief() { m_cats.selectPrevCyclic(); }

    // Returns whether the attempt was sent.
    bool steal(FishBox& target, const VisitorCat& thief, const ToolIds& toolIds);

    void updateFishBox(FishBox& box) { track(box, box.canSteal()); }
    void removeFishBox(FishBox& box) { track(box, false); }
};

class AttackInfo : public AttemptInfo<HostCat> {
public:
    explicit AttackInfo(GameServices services) : m_services(std::move(services)) {}

    // Also fires when the selected cat itself has changed.
    IObservable& victimChanged() { return m_selection.changed(); }
    HostCat* victimOrNull() const { return m_selection.objectOrNull(); }
    void selectVictim(HostCat& cat) { m_selection.select(cat); }
    void resetVictim() { m_selection.reset(); }

    IObservable& killerChanged() { return m_cats.changed(); }
    VisitorCat* killerOrNull() const { return m_cats.currentOrNull(); }
    SwitchDirection lastKillerSwitchDir() const { return m_cats.lastSwitchDir(); }
    void selectNextKiller() { m_cats.selectNextCyclic(); }
    void selectPrevKiller() { m_cats.selectPrevCyclic(); }

    // Returns whether the attempt was sent. If the player has too little fish, it opens a window that says so. Even
    // then the next attempt must wait, as after one that was sent.
    bool kill(HostCat& victim, const VisitorCat& killer, const ToolIds& toolIds);

    void updateHostCat(HostCat& cat) { track(cat, cat.catState() == HostCatState::Normal); }
    void removeHostCat(HostCat& cat) { track(cat, false); }

private:
    GameServices m_services;
};

} // namespace quintfell
