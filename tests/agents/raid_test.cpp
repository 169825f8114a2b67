/*
 * Plays raids with the real session, model and field and checks when the player gets to see what
 * the server has long decided. A raid begins with open and furnish, gets its items and
 * notifications through tell and ends with close, while fish and other goods of the home still
 * come through send. An attempt starts with attack or steal and keeps the field busy until its
 * outcome has played. Most tests put something in between: a late answer, a deleted widget, a
 * newer action or the next raid.
 */
#include "agents/raid/raid_agents.h"
#include "agents/raid/raid_session.h"
#include "game/inventory.h"
#include "game/raid/raid_globals.h"
#include "game/results/mission_result_manager.h"
#include "protocol/MsgRaidShared.pb.h"
#include "servermodel/server_model.h"
#include "tests/agents/home_stage.h"
#include "world/raid/fish_box_widget.h"
#include "world/raid/host_cat_widget.h"
#include "world/view.h"

namespace quintfell {

// A raid in which the test plays the server. The first room has a host cat and a box, each with a key. The player has
// one cat and 100 fish. An attempt plays the animation "a", then "b" until the answer, then "e" for a success or "c"
// for a failure.
class RaidStage : public HomeStage {
protected:
    // The values are item ids and type numbers at once, and the item texts in the tests write them
    // as plain numbers. A change of the order would need a change of those texts.
    enum Id { HOST = 1, BOX, VISITOR, MISSION, TOOL };
    static constexpr std::uint64_t RAID = 99;

    RaidStage() {
        describe("test_target", R"({idleVariator: {default: i}, survivedVariator: {default: x}, idleAnimation: i,
            attackStart: [a, b], attackSuccess: [e], attackFail: [c], theftStart: [a, b], theftSuccess: [e],
            theftFail: [c], hitArea: {width: 5, height: 5}, rewardShowFramesOffset: -4, contextMenu: test_menu,
            wishBalloonStyle: test_balloon, wishBalloonPos: {y: -50}, keyWishIcon: test_icon})");
        describe("conf_view", "transitionFader: test_timer");
        for (const char* empty : {"conf_effects_key_flight_cat", "conf_effects_key_flight_fish", "window_raid_result",
                                  "window_message_not_enough_fish", "window_tooltips_popups"})
            describe(empty, "{}");
        // The base constructor has activated the home's field by hand. That is undone here, so
        // that the world starts from an inactive field.
        field().deactivate();
        world->start(false);
        send({"{id: 30, type: 3, num1: 100}"});
        // The descriptors come with open, so it has to precede furnish, whose items refer to these
        // types.
        open(RAID);
        furnish();
        play(2); // the stage stays dark until the raid's pictures are there
        // Throws away what was logged while the raid was set up.
        complaints();
    }

    void open(std::uint64_t raidId) {
        session.applyRaidOpened(*testMessage<MsgRaidShared::NotificationRaidOpened>(concat("raid_id: ", raidId)));
        std::vector<MsgItemsDesc::ClientItemDescriptor> types;
        for (int type = HOST; type <= TOOL; ++type)
            types.push_back(testDescriptor(type, type, "{style: test_target, active: true}"));
        model.updateDescriptors(testDescriptorList(raidId, types));
    }

    void furnish() {
        tell({"{id: 1, type: 1, bit: true}", "{id: 2, type: 2, bit: true}", "{id: 3, type: 3}",
              "{id: 4, type: 4, keysRequired: 2}", "{id: 5, type: 5}"});
    }

    // The raid's counterpart of send. It takes the raid's id from the model and therefore needs an
    // open raid.
    void tell(const Lines& items, std::string_view notification = {}) {
        const std::uint64_t who = model.raidId().value();
        model.updateItemList(
            testItemList(who, items, notification.empty() ? "{}" : concat("{notifies: [{", notification, "}]}")),
            Clock::now());
        // The session is told after the model has the list. Tests that call the model directly
        // leave this step out.
        session.noticeItemList(who);
    }

    // The additional fields are appended inside the record, so they have to begin with a comma, as
    // in ", result: {}".
    void close(std::string_view more = {}) {
        session.applyRaidClosed(
            *testMessage<MsgRaidShared::NotificationRaidClosed>(concat("{raid_id: ", *model.raidId(), more, "}")));
    }

    // The host's widget and a cat that can attack must be there, since both are dereferenced
    // unchecked. The same goes for the box and the thief in steal.
    void attack() { raid.attack().kill(host().agent(), *raid.attack().killerOrNull(), {}); }
    void steal() { raid.theft().steal(box().agent(), *raid.theft().thiefOrNull(), {}); }
    HostCatWidget& host() { return *rooms.findWidget<HostCatWidget>(HOST); }
    FishBoxWidget& box() { return *rooms.findWidget<FishBoxWidget>(BOX); }
    // Reads the local value, the one on display. It can lag behind the items already received, and
    // that delay is what the tests look at.
    int shown(std::string_view name) { return world->statsList().getLocalValue(name); }

    // Returns what the player sees in the next frames: fish, keys, failed attempts, and a "!" while the field is busy.
    // Frames without a change are left out.
    Lines story(int frames) {
        Lines seen;
        for (; frames > 0; --frames) {
            // The state is read before the step. The first line is what is visible now, and the
            // result of the last step isn't part of the list.
            const std::string now = concat(shown("home/fish"), " ", shown("raid/keys_found"), " ", shown("raid/fails"),
                                           rooms.isIdle() ? "" : " !");
            if (seen.empty() || seen.back() != now)
                seen.push_back(now);
            play();
        }
        return seen;
    }

    bool hasResultWindow() const { return openWindows().find("window_raid_result") != std::string::npos; }

    RaidGlobals& raid = world->raidGlobals();
    RaidField& rooms = world->view().raidField();
    ServerModel model{7, homeAgents(*world), raidAgents(*world),
                      [this](const ModelUpdateInfo& update) { world->applyModelUpdate(update); }};
    RaidSession session{*world, model};

private:
    // The session answers here for the world, in place of the base's fixed "no raid".
    bool hasRaid() const override { return session.hasRaid(); }
    void leaveRaid(RaidCloseReason reason) override { session.leaveRaid(reason); }
};

TEST_F(RaidStage, AWonAttackHoldsItsGainAndItsKeyBackUntilTheyAreShown) {
    tap(host().position());
    EXPECT_EQ(raid.attack().victimOrNull(), &host().agent());
    attack();
    EXPECT_EQ(raid.attack().victimOrNull(), nullptr);
    // Without an answer nothing changes in 30 steps, and the field stays busy.
    EXPECT_EQ(story(30), Lines{"100 0 0 !"});
    // A busy field takes no taps, so the box doesn't become a target.
    tap(box().position() + Point{1, 1});
    EXPECT_EQ(raid.theft().targetOrNull(), nullptr);

    // The notification names the 40 fish by which 100 grows to 140. The stat has to stay at 100
    // until the outcome is shown.
    send({"{id: 30, type: 3, num1: 140}"}, "{notifies: [{notification_type: 23, args: [3, 40]}]}");
    tell({"{id: 1, type: 1, bit: true, num2: 2}", "{id: 4, type: 4, keysFound: 1}"}, "notification_type: 3, arg1: 1");
    // The fish and the key appear together while the field is still busy. It becomes free later.
    EXPECT_EQ(story(20), (Lines{"100 0 0 !", "140 1 0 !", "140 1 0"}));
    EXPECT_EQ(catMovesSeen(host().node()), "-");
}

TEST_F(RaidStage, AFailedTheftCountsWhenItHasPlayed) {
    steal();
    // Half of the 100 fish are lost. The loss and the failed attempt must show up in the same
    // step, not when the lists arrive.
    send({"{id: 30, type: 3, num1: 50}"}, "{notifies: [{notification_type: 24, args: [3, 50]}]}");
    tell({"{id: 2, type: 2, bit: true}", "{id: 4, type: 4, num1: 1}"}, "notification_type: 2, arg1: 2");
    EXPECT_EQ(story(20), (Lines{"100 0 0 !", "50 0 1"}));

    // The tap lies 48 above the box, outside its own area of 5 by 5 and close to the balloon at
    // -50.
    tap(box().position() + Point{1, -48});
    EXPECT_EQ(raid.theft().targetOrNull(), &box().agent()) << "the balloon takes taps again";
}

TEST_F(RaidStage, AnAttemptThatGetsNoOutcomeEndsAllTheSame) {
    // Four ways in which an attempt ends without its outcome: a notification to the home, one to
    // the raid, the close of the raid and the deletion of the host. The deletion has to be last,
    // because attack needs the host in each round.
    const std::function<void()> ends[]{
        [&] { notify("notification_type: 12, arg1: 1"); },
        [&] { tell({}, "notification_type: 7"); },
        [&] { close(", result: {}"); },
        [&] { model.updateItemList(testItemList(RAID, {}, "{deleted: [1]}"), Clock::now()); },
    };
    for (const auto& end : ends) {
        tell({"{id: 3, type: 3}"});
        attack();
        EXPECT_EQ(story(10), Lines{"100 0 0 !"});
        end();
        play(10);
        // The difference of the pointers is the index of the case, printed if the check fails.
        EXPECT_TRUE(rooms.isIdle()) << &end - ends;
    }
}

TEST_F(RaidStage, TheEndOfAnOldOrAStrayOutcomeFreesNoNewerAction) {
    attack();
    // Frees the field although the attack still has no outcome, which makes room for a newer
    // action.
    rooms.resetActionStatus();
    EXPECT_TRUE(rooms.isIdle());
    steal();
    // Two outcomes for the host arrive while the theft is running: one belongs to the old attack,
    // the other to none. Neither may free the field, so the story stays busy.
    tell({}, "notification_type: 4, arg1: 1");
    tell({}, "notification_type: 4, arg1: 1");
    EXPECT_EQ(story(30), Lines{"100 0 0 !"});
    // Releasing a cat's lock more often than it was taken would leave this warning.
    EXPECT_EQ(std::ranges::count(complaints(), "W [CatPlayer] lock underflow"), 0);
}

TEST_F(RaidStage, AKeyIsCountedAlsoWhenItsWidgetHasGone) {
    steal();
    tell({"{id: 4, type: 4, keysFound: 1}"}, "notification_type: 1, arg1: 2");
    // The box goes before its outcome has played. The field is free at once, and the key still
    // gets counted a little later.
    model.updateItemList(testItemList(RAID, {}, "{deleted: [2]}"), Clock::now());
    EXPECT_EQ(story(10), (Lines{"100 0 0", "100 1 0"}));
}

TEST_F(RaidStage, TheResultWaitsForTheLastOutcomeAndTheItemsForTheScreen) {
    tell({"{id: 4, type: 4}"});
    // Takes the box away, so that the host is the last target of the raid.
    model.updateItemList(testItemList(RAID, {}, "{deleted: [2]}"), Clock::now());
    attack();
    sent.take();
    tell({"{id: 1, type: 1, num2: 2}"}, "notification_type: 3, arg1: 1");
    tell({"{id: 3, type: 3}"});
    // The session asks to leave by itself, as soon as the lists are in and before the outcome has
    // been shown.
    EXPECT_EQ(sent.take(), Lines{"raid_id: 99 reason: 7"});

    close(", result: {player_exp: 5}");
    // The result is there, but its window has to wait until the attack has played to its end.
    EXPECT_FALSE(hasResultWindow());
    play(20);
    EXPECT_TRUE(hasResultWindow());
    EXPECT_EQ(world->missionResult().currentOrNull()->playerExp(), 5);
    // The raid and its items stay as long as its screen does. They go after the screen is left, as
    // the checks below show.
    EXPECT_TRUE(session.hasRaid());

    world->view().leave(View::Screen::RAID);
    play(2);
    EXPECT_FALSE(hasResultWindow());
    EXPECT_FALSE(session.hasRaid());
    EXPECT_EQ(rooms.findWidget(HOST), nullptr);
}

TEST_F(RaidStage, ALateCloseSparesTheNextRaid) {
    close(", result: {}");
    // Raid 100 opens while the screen of 99 is still shown. Leaving that screen must end the old
    // raid and not the new one.
    open(100);
    world->view().leave(View::Screen::RAID);
    play(2);
    EXPECT_EQ(model.raidId(), 100);

    // A close without a result has nothing to show, so the raid is gone at once.
    close();
    EXPECT_FALSE(session.hasRaid());
}

TEST_F(RaidStage, ARaidThatIsOverBeforeItIsSeenIsNotEntered) {
    close();
    // Holds back the change of screens, so that raid 100 opens and ends before it could be shown.
    world->view().screenTransitionLock().lock();
    open(100);
    furnish();
    close(", result: {}");
    world->view().screenTransitionLock().unlock();
    world->view().start();
    play(4);
    EXPECT_EQ(world->currentScreen(), "home");
    EXPECT_FALSE(hasResultWindow());
}

TEST_F(RaidStage, AFishBoxFollowsAReloadOfItsStyle) {
    describe("test_target", R"({idleAnimation: i, hitArea: {x: 30, width: 9, height: 9}, contextMenu: test_menu,
        customizations: [{slot: lid, attachment: gold}]})");
    const Lines told = complaints();
    ASSERT_EQ(told.size(), 1) << "this skeleton has no lid";
    EXPECT_TRUE(told[0].ends_with("slot $lid can't show gold")) << told[0];
    // The new area reaches from 30 to 39, the old one from 0 to 5. A tap at 34 hits only if the
    // reload has arrived.
    tap(box().position() + Point{34, 4});
    EXPECT_EQ(raid.theft().targetOrNull(), &box().agent());
}

TEST_F(RaidStage, ABoughtToolIsChosen) {
    tell({"{id: 5, type: 5, num2: 3}"}, "notification_type: 5, arg1: 5");
    EXPECT_EQ(world->inventory().buildThiefToolIdsToActivate(), ToolIds{TOOL});
}

TEST_F(RaidStage, TheNextRoomSlidesInWhileTheAnchorsAreAway) {
    tell({"{id: 4, type: 4, roomIdx: 1}"});
    EXPECT_EQ(world->anchors().findFirst("HostCat_Normal"), nullptr);
    std::vector<double> places;
    for (int frame = 0; frame < 6; ++frame) {
        play();
        places.push_back(rooms.localToGlobal({}).x);
    }
    // The door moves the ground to -100, -200 and -300. What remains of the numbers is a shift
    // that grows by 40 a step up to 160: -200 + 40 is -160, -300 + 80 is -220 and -300 + 160 is
    // -140, where the room rests.
    EXPECT_EQ(places, (std::vector<double>{-100, -160, -220, -180, -140, -140}));
    EXPECT_NE(world->anchors().findFirst("HostCat_Normal"), nullptr);

    // The way back has no slide: the first room is in place without a single step.
    tell({"{id: 4, type: 4, roomIdx: 0}"});
    EXPECT_EQ(rooms.localToGlobal({}).x, 0);
}

TEST_F(RaidStage, ARoomFillsTheHeightOfTheStageButANarrowOneShowsAllOfIt) {
    rooms.onResize({780, 640});
    // The height of 640 fits exactly, so the scale is 1 and 20 of the room's 800 lie beyond the
    // right edge.
    EXPECT_EQ(rooms.localToGlobal({800, 640}), (Point{800, 640}));
    // Here the width decides. 600 / 800 gives the scale 0.75 and a height of 480; half of the
    // remaining 520 lies above, so the lower edge is at 260 + 480 = 740. For 640 the scale is 0.8,
    // the height 512 and the edge at 64 + 512 = 576.
    for (const auto& [stage, corner] : {std::pair<Size, Point>{{600, 1000}, {600, 740}}, {{640, 640}, {640, 576}}}) {
        rooms.onResize(stage);
        EXPECT_EQ(rooms.localToGlobal({800, 640}), corner);
    }
}

} // namespace quintfell
