// Tests locks, guards, flags, stats and collections: what they hold, and when they notify their observers.

#include "core/collection/conditional_set.h"
#include "core/collection/object_picker.h"
#include "core/collection/object_selection.h"
#include "core/collection/quasi_singleton.h"
#include "core/events/named_signals.h"
#include "core/observable/action_guard.h"
#include "core/observable/flags32.h"
#include "core/observable/int_lock.h"
#include "core/stats/game_stats.h"
#include "core/text/enum_names.h"
#include "tests/support/fake_clock.h"
#include "tests/support/log.h"

#include <gmock/gmock.h>

#include <optional>

namespace quintfell {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Counts the notifications of an observable. take() returns the number since the last call.
class Changes {
public:
    // The observer keeps the address of this object, so a Changes has to stay where it was made.
    explicit Changes(IObservable& observable) : m_subscription(observable.addObserver([this] { ++m_count; })) {}
    int take() { return std::exchange(m_count, 0); }

private:
    int m_count = 0;
    // Declared after the count, so it starts later and ends earlier: no notification can reach a
    // count that doesn't exist.
    Subscription m_subscription;
};

// Has no data of its own, so the tests tell objects apart by their addresses.
struct Object : Referable {};

} // namespace

TEST(IntLock, TellsWhenItBecomesFreeOrStopsBeingSo) {
    Log log;
    IntLock lock("raid");
    Changes changes(lock.changed());
    // The results tell whether the state flipped, not whether the call counted: the first lock and
    // the last unlock return true, while those in between return false. Hence two notifications
    // for four calls.
    EXPECT_TRUE(lock.lock());
    EXPECT_FALSE(lock.lock());
    EXPECT_FALSE(lock.unlock());
    EXPECT_TRUE(lock.isLocked());
    EXPECT_TRUE(lock.unlock());
    EXPECT_TRUE(lock.isFree());
    EXPECT_EQ(changes.take(), 2);
    EXPECT_THAT(log.take(), IsEmpty());

    // An unlock without a hold logs a warning and leaves the lock free. Resetting a free lock
    // changes nothing and notifies nobody.
    EXPECT_FALSE(lock.unlock());
    EXPECT_THAT(log.take(), ElementsAre("W [Lock][raid] underflow"));
    EXPECT_FALSE(lock.reset());
    EXPECT_EQ(changes.take(), 0);
}

TEST(IntLock, TakesUnlocksThatComeAfterAReset) {
    Log log;
    IntLock lock("raid");
    lock.lock();
    lock.lock();
    Changes changes(lock.changed());
    // The reset drops two holds whose owners don't know of it, so the lock has to accept two later
    // unlocks without a warning.
    EXPECT_TRUE(lock.reset());
    EXPECT_EQ(changes.take(), 1);
    EXPECT_FALSE(lock.unlock());
    lock.lock();
    // The lock can't tell whose unlock this is. The first late one was used up above, this one
    // ends the new hold, and the next uses up the second late one. Only the one after that is an
    // underflow.
    EXPECT_TRUE(lock.unlock()) << "a new hold is released by whoever unlocks next";
    EXPECT_FALSE(lock.unlock());
    EXPECT_THAT(log.take(), IsEmpty());
    lock.unlock();
    EXPECT_THAT(log.take(), ElementsAre("W [Lock][raid] underflow"));
}

TEST(ActionGuard, LetsOneActionThroughInFiveSeconds) {
    FakeClock clock;
    // Forty days are 3,456,000,000 milliseconds. The suffix LL keeps the product itself from
    // overflowing an int.
    clock.nextFrame(40LL * 24 * 60 * 60 * 1000); // more milliseconds than a std::int32_t holds
    ActionGuard guard;
    EXPECT_TRUE(guard.check());
    clock.nextFrame(5000);
    // Exactly five seconds is still too early. The refusal doesn't start the wait anew, or the
    // check one millisecond later would fail too.
    EXPECT_FALSE(guard.check());
    clock.nextFrame(1);
    EXPECT_TRUE(guard.check());
    EXPECT_FALSE(guard.check());
    guard.reset();
    EXPECT_TRUE(guard.check());
}

TEST(Flags32, TellOfEachChange) {
    Flags32 flags;
    Changes changes(flags.changed());
    // 3 sets the bits 1 and 2, so setting 2 afterwards changes nothing and stays silent.
    flags.on(3);
    flags.on(2);
    EXPECT_EQ(changes.take(), 1);
    EXPECT_TRUE(flags.isOn(3));
    flags.off(1);
    EXPECT_EQ(changes.take(), 1);
    EXPECT_TRUE(flags.isOff(1));
    // With only bit 2 left, 3 is neither on nor off: isOn wants all the given bits set, and isOff
    // wants all of them clear.
    EXPECT_FALSE(flags.isOn(3));
    EXPECT_FALSE(flags.isOff(3));
    flags.reset();
    // Unlike on(), reset() notifies even when no flag is set, which makes two notifications.
    flags.reset();
    EXPECT_EQ(changes.take(), 2);
    EXPECT_TRUE(flags.isEmpty());
}

TEST(GameStats, ShowWhatTheServerSaidWithTheClientsDelta) {
    GameStatsList stats;
    // A name that has no stat yet reads as 0.
    EXPECT_EQ(stats.getLocalValue("home/fish"), 0);
    // The reference stays valid because the list keeps sharing the stat after the returned pointer
    // is gone.
    GameStat& fish = *stats.accessStats("home/fish");
    Changes changes(fish.changed());
    // Repeating the same real value and adding a delta of 0 are both silent, so these four calls
    // notify twice.
    stats.updateStatsRealValue("home/fish", 3);
    stats.updateStatsRealValue("home/fish", 3);
    stats.addStatsLocalDelta("home/fish", -5);
    stats.addStatsLocalDelta("home/fish", 0);
    EXPECT_EQ(changes.take(), 2);
    // 3 - 5 would be -2, but the shown value doesn't go below 0. The delta is kept in full: when
    // the real value becomes 10, the result is 5.
    EXPECT_EQ(stats.getLocalValue("home/fish"), 0);
    stats.updateStatsRealValue("home/fish", 10);
    EXPECT_EQ(stats.getLocalValue("home/fish"), 5);
    fish.resetLocalDelta();
    fish.resetLocalDelta();
    EXPECT_EQ(changes.take(), 2);
    EXPECT_EQ(stats.getLocalValue("home/fish"), 10);

    stats.updateStatsRealValue("home/fish", 2'000'000'000);
    stats.addStatsLocalDelta("home/fish", 2'000'000'000);
    // The sum of 4,000,000,000 is held at the largest std::int32_t and doesn't wrap around to a
    // negative number.
    EXPECT_EQ(stats.getLocalValue("home/fish"), 2'147'483'647);
}

TEST(GameStats, ListsCanShareAStat) {
    GameStatsList home;
    GameStatsList materials;
    // Holding the pointer keeps the former stat alive after the link replaces it, so that its
    // silence can be checked.
    const std::shared_ptr<GameStat> former = materials.accessStats("5");
    Changes formerChanges(former->changed());
    // From here on "5" in one list and "home/fish" in the other are the same stat, so a change
    // through either name shows in both.
    materials.link("5", home, "home/fish");
    Changes changes(home.accessStats("home/fish")->changed());
    materials.updateStatsRealValue("5", 7);
    EXPECT_EQ(home.getRealValue("home/fish"), 7);
    EXPECT_EQ(changes.take(), 1);
    EXPECT_EQ(formerChanges.take(), 0);
}

TEST(ObjectSelection, TellsWhenTheSelectedObjectChanges) {
    Object cat;
    Object other;
    ObjectSelection<Object> selection;
    Changes changes(selection.changed());
    selection.trackUpdate(cat, false);
    selection.select(cat);
    selection.select(cat);
    // An update about an object that isn't selected is ignored, so only the first select() has
    // notified.
    selection.trackUpdate(other, false);
    EXPECT_EQ(changes.take(), 1);
    selection.trackUpdate(cat, true);
    EXPECT_EQ(selection.objectOrNull(), &cat);
    // An update with false for the selected object ends the selection, just as if it had been
    // deselected.
    selection.trackUpdate(cat, false);
    EXPECT_EQ(selection.objectOrNull(), nullptr);
    EXPECT_EQ(changes.take(), 2);
}

TEST(ObjectPicker, StepsThroughItsCandidates) {
    Object cats[3];
    ObjectPicker<Object> picker;
    Changes changes(picker.changed());
    // Taking the count here starts it anew, so each "changed" covers just the calls since the
    // expectation before.
    const auto expect = [&](const Object* current, int index, SwitchDirection direction, int changed) {
        EXPECT_EQ(picker.currentOrNull(), current);
        EXPECT_EQ(picker.indexOfCurrent(), index);
        EXPECT_EQ(picker.lastSwitchDir(), direction);
        EXPECT_EQ(changes.take(), changed);
    };
    picker.selectNextCyclic();
    expect(nullptr, -1, SwitchDirection::NONE, 0);
    for (Object& cat : cats)
        picker.updateObject(cat);
    // This adds no candidate, as cats[2] is already there, yet the four updates amount to four
    // notifications. The first candidate becomes the current one by itself.
    picker.updateObject(cats[2]);
    expect(&cats[0], 0, SwitchDirection::NONE, 4);

    // At either end the steps that aren't cyclic do nothing: no notification, and the last
    // direction stays as it was.
    picker.selectPrev();
    expect(&cats[0], 0, SwitchDirection::NONE, 0);
    picker.selectPrevCyclic();
    expect(&cats[2], 2, SwitchDirection::PREV, 1);
    picker.selectNext();
    expect(&cats[2], 2, SwitchDirection::PREV, 0);
    picker.selectNextCyclic();
    expect(&cats[0], 0, SwitchDirection::NEXT, 1);
    // Choosing an object directly clears the direction. Choosing the current one again still
    // returns true, but doesn't notify.
    EXPECT_TRUE(picker.selectIfBelongs(cats[1]));
    EXPECT_TRUE(picker.selectIfBelongs(cats[1]));
    EXPECT_FALSE(picker.selectIfBelongs(nullptr));
    expect(&cats[1], 1, SwitchDirection::NONE, 1);
}

TEST(ObjectPicker, KeepsACurrentCandidateWhileThereIsOne) {
    Object cats[3];
    struct {
        int current, removed, nowCurrent, nowIndex;
    } const cases[] = {{1, 0, 1, 0}, {1, 1, 2, 1}, {1, 2, 1, 1}, {2, 2, 1, 1}, {0, 0, 1, 0}};
    for (const auto& [current, removed, nowCurrent, nowIndex] : cases) {
        ObjectPicker<Object> picker;
        for (Object& cat : cats)
            picker.updateObject(cat);
        picker.selectIfBelongs(cats[current]);
        EXPECT_TRUE(picker.removeObject(cats[removed]));
        EXPECT_FALSE(picker.removeObject(cats[removed]));
        EXPECT_EQ(picker.currentOrNull(), &cats[nowCurrent]);
        EXPECT_EQ(picker.indexOfCurrent(), nowIndex);
    }
    ObjectPicker<Object> picker;
    picker.updateObject(cats[0]);
    picker.removeObject(cats[0]);
    EXPECT_EQ(picker.indexOfCurrent(), -1);
    EXPECT_EQ(picker.currentOrNull(), nullptr);
}

TEST(QuasiSingleton, CountsTheFirstOfSeveral) {
    Log log;
    Object first;
    Object second;
    QuasiSingleton<Object> holder("Boss", true);
    Changes changes(holder.changed());
    holder.updateObject(first);
    // Updating the held object again notifies again, so the two calls count twice.
    holder.updateObject(first);
    EXPECT_EQ(changes.take(), 2);
    // The second object waits behind the first without a notification. The warning about several
    // instances appears once, although the object is updated twice.
    holder.updateObject(second);
    holder.updateObject(second);
    EXPECT_EQ(changes.take(), 0);
    EXPECT_EQ(holder.objectOrNull(), &first);
    // The waiting object moves up at once. Removing the first again then logs a warning and
    // notifies nobody.
    holder.removeObject(first);
    EXPECT_EQ(holder.objectOrNull(), &second);
    holder.removeObject(first);
    holder.removeObject(second);
    EXPECT_EQ(changes.take(), 2);
    EXPECT_THAT(log.take(), ElementsAre("W [QuasiSingleton][Boss] multiple instances detected",
                                        "W [QuasiSingleton][Boss] unknown instance removed",
                                        "D [QuasiSingleton][Boss] last instance removed"));
}

TEST(ConditionalSet, TellsOfItsCountAndPicksBySeed) {
    Object boxes[5];
    ConditionalSet<Object> set;
    Changes any(set.hasAnyChanged());
    Changes count(set.entriesCountChanged());
    EXPECT_EQ(set.getRandomOrNull(), nullptr);
    for (Object& box : boxes)
        set.update(box, true);
    EXPECT_EQ(set.update(boxes[0], true), 5);
    // hasAnyChanged tells only of the step between empty and not empty, while the count is told at
    // each of the five additions. The repeated update of boxes[0] causes neither.
    EXPECT_EQ(any.take(), 1);
    EXPECT_EQ(count.take(), 5);
    // A seed always leads to the same entry: 698486246 leaves 1 when divided by 5, so the second
    // box added is picked.
    EXPECT_EQ(set.getRandomOrNull(1), &boxes[698486246 % 5]);
    EXPECT_NE(set.getRandomOrNull(), nullptr);
    for (Object& box : boxes)
        set.update(box, false);
    EXPECT_EQ(set.update(boxes[0], false), 0);
    EXPECT_EQ(any.take(), 1);
    EXPECT_EQ(count.take(), 5);
}

TEST(ConditionalSet, MayBeEndedByItsFirstObserver) {
    Object box;
    auto set = std::make_unique<ConditionalSet<Object>>();
    Changes any(set->hasAnyChanged());
    // The observer destroys the set in the middle of update(). The result has to be known before
    // the notification, and nothing in the set may be touched after it.
    const Subscription ending = set->entriesCountChanged().addObserver([&] { set.reset(); });
    EXPECT_EQ(set->update(box, true), 1);
    // The count is told first, so the set is gone before its other observable would have its turn.
    // Both subscriptions outlive the set and must cope with that.
    EXPECT_EQ(any.take(), 0);
}

TEST(Collections, DoNotCountAnObjectThatEndedWithoutBeingRemoved) {
    Log log;
    std::optional<Object> ending(std::in_place);
    Object staying;
    ConditionalSet<Object> set;
    ObjectPicker<Object> picker;
    QuasiSingleton<Object> holder("Boss", false);
    set.update(*ending, true);
    // The object about to end goes in first, which makes it the current one in both collections,
    // so they have to move on to the other.
    for (Object* object : {&*ending, &staying}) {
        picker.updateObject(object);
        holder.updateObject(object);
    }
    Changes any(set.hasAnyChanged());
    // Destroys the object while all three collections still know it.
    ending.reset();

    EXPECT_FALSE(set.hasAny());
    EXPECT_EQ(set.update(staying, false), 0);
    EXPECT_EQ(any.take(), 1);
    EXPECT_EQ(picker.currentOrNull(), &staying);
    EXPECT_EQ(picker.length(), 1);
    EXPECT_EQ(holder.objectOrNull(), &staying);
    // The new object is built in the storage of the old one, so a comparison of addresses alone
    // would take it for a candidate.
    EXPECT_FALSE(picker.removeObject(ending.emplace())); // another object, at the same address
}

TEST(NamedSignals, ReachThoseWhoKnowTheName) {
    auto signals = std::make_unique<NamedSignals>();
    std::vector<std::string> calls;
    const Subscription a = signals->subscribe("a", [&] { calls.push_back("a"); });
    const Subscription b = signals->observable("b").addObserver([&] { calls.push_back("b"); });
    // Asking for an observable makes the name known but gives it no observer, so dispatching it
    // returns false, as for an unknown name.
    signals->observable("unheard");
    EXPECT_TRUE(signals->dispatch("b"));
    EXPECT_FALSE(signals->dispatch("unheard"));
    EXPECT_FALSE(signals->dispatch("unknown"));
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("b"));
    signals->dispatchAll();
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("a", "b"));

    // This second observer of "a" destroys the signals during the dispatch. The first one has run
    // by then, and "b" must no longer be reached.
    const Subscription ending = signals->subscribe("a", [&] { signals.reset(); });
    signals->dispatchAll();
    EXPECT_THAT(calls, ElementsAre("a"));
}

TEST(EnumNames, ConvertBothWaysAndLogWhatIsUnknown) {
    enum class Mood { Calm, Angry };
    const EnumNames<Mood> names{"Mood", {{Mood::Calm, "Calm"}, {Mood::Angry, "Angry"}}};
    Log log;
    EXPECT_EQ(names.toStr(names.fromStr("Angry")), "Angry");
    EXPECT_EQ(names.toStr(static_cast<Mood>(7)), "<7>");
    // An unknown name gives Calm, the first entry in the table, and an error in the log. An
    // unknown value keeps its number in the text, as in "<7>".
    EXPECT_EQ(names.fromStr("Sad"), Mood::Calm);
    EXPECT_THAT(log.take(), ElementsAre("E [Enum][Mood][Unknown value][7]", "E [Enum][Mood][Unknown name][Sad]"));
}

} // namespace quintfell
