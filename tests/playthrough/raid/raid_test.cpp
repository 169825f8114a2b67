/*
 * Plays raids from the first room to the return home, with the outcome of each theft and fight
 * fixed beforehand. The helpers take their targets from the player's raid in the rules, find them
 * on the screen by item id, and fix the luck before they tap. An action goes on after attempt
 * returns, so the next choice, or the story itself, waits until the field is idle. Most stories
 * end at the result window, from where comeHome compares the counters with the holdings.
 */
#include "app/application.h"
#include "display/root/root.h"
#include "game/raid/raid_globals.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"
#include "tests/support/link_answers.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

#include <cmath>

namespace quintfell {

// The helpers that look for targets read the player's raid, so they may be called only between
// entering a raid and its end.
class Raiding : public Playthrough {
protected:
    using enum rules::Luck;

    static constexpr std::int32_t ROOMS = 10;

    // Enters a raid in a bot's home.
    void enterRaid() {
        arrange([](rules::Turn& turn) { rules::startRaid(turn, 7); });
        see(window("window_hud_raid"));
    }

    // Enters a house with these numbers of boxes and cats in its rooms, as another server may send it. The drawn house
    // has nine rooms, so a tenth looks like the first.
    void enterHouse(const std::vector<std::int32_t>& things) {
        arrange([&](rules::Turn& turn) {
            rules::startRaid(turn, 7);
            turn.give({{"fish", 5000}});
            rules::Raid& raid = *turn.player.raid;
            // The box and the cat are copied, not pointed to, because the originals are removed
            // just below and serve as patterns for everything added afterwards.
            const rules::Item box = *raid.place.all(rules::FISH_BOX).front();
            const rules::Item cat = *raid.place.all(rules::HOST_CAT).front();
            for (const rules::Type type : {rules::FISH_BOX, rules::HOST_CAT})
                for (const rules::Item* each : raid.place.all(type))
                    raid.place.remove(*each);
            for (std::int32_t room = 0; room < std::ssize(things); ++room)
                for (std::int32_t count = things[room]; count > 0; --count) {
                    // Even counts become boxes and odd ones cats. A room of 2 gets one of each, a
                    // room of 17 gets 8 boxes and 9 cats.
                    const rules::Item& like = count % 2 == 0 ? box : cat;
                    rules::Item& thing = raid.place.add(like.type);
                    // The same field holds the room for a box, but for a cat a number that grows
                    // with the count: 1 for the first cat and 9 for count 17.
                    thing.num1 = like.type == rules::FISH_BOX ? room : 1 + count / 2;
                    thing.nums = like.nums;
                    thing.nums["species"] = count / 2;
                    thing.nums["roomIdx"] = room;
                    thing.hidden = like.hidden;
                    // Marks who carries a key: two of every three things, and nobody in the last
                    // room, which has no door to open. Of 18 things, 12 carry one.
                    thing.bit = count % 3 != 0 && room + 1 < std::ssize(things);
                }
            raid.place.the(rules::MISSION).num2 = 5;
            rules::enterRoom(raid, 0);
            // Telling comes last, so that the client receives the finished house with its first
            // room entered.
            rules::tellRaid(turn);
        });
    }

    // The luck stays as it is set until the next call, so it also covers later actions that don't
    // set their own.
    void settle(rules::Luck luck) {
        arrange([luck](rules::Turn& turn) { turn.player.luck = luck; });
    }

    // Returns the boxes and cats that can be tried in this room.
    std::vector<rules::Item> targets() {
        std::vector<rules::Item> found;
        for (const auto& [id, item] : player().raid.value().place.items)
            if ((item.type == rules::FISH_BOX && item.state == rules::ACTIVE) ||
                (item.type == rules::HOST_CAT && HostCatState{item.num2} == HostCatState::Normal))
                found.push_back(item);
        return found;
    }

    rules::Item first(rules::Type type) {
        const std::vector<rules::Item> all = targets();
        // If there is no target of this type, the index equals the size, and at() throws instead
        // of reading past the end.
        return all.at(std::ranges::find(all, type, &rules::Item::type) - all.begin());
    }

    // Waits first, since an earlier action may still be playing. It returns with the menu open,
    // which the caller has to use or close.
    void choose(const rules::Item& target) {
        waitForCalm();
        tap(widget(target.id));
        see(target.type == rules::FISH_BOX ? "Who sneaks up?" : "Who pounces?");
    }

    // The luck is set before the final tap, as the outcome is decided after it. The method returns
    // while the action is still running.
    void attempt(const rules::Item& target, rules::Luck luck) {
        settle(luck);
        choose(target);
        tap(target.type == rules::FISH_BOX ? "Steal" : "Attack");
    }

    void waitForCalm() {
        waitUntil("the end of the action", [&] { return world().view().raidField().isIdle(); });
    }

    // Saves pictures of the action until it is over.
    void watch(const std::string& name) {
        // Stops after 20 pictures, which is 10 seconds of steps, even if the action isn't over. A
        // story that needs the end has to wait for it separately.
        for (int picture = 0; picture < 20 && !world().view().raidField().isIdle(); ++picture)
            step(name, 500ms);
    }

    // Wins against the carriers of keys alone, which opens the door and leaves the other targets
    // in the room.
    void winKeys() {
        for (const rules::Item& target : targets())
            if (target.bit)
                attempt(target, WINS);
    }

    // Needs the door to be open already. The seven pictures cover about three seconds of the walk
    // to the next room.
    void goOn() {
        waitForCalm();
        tap("Next room");
        for (int picture = 0; picture < 7; ++picture)
            step("passage", 450ms);
    }

    // Two opposite corners are enough for a node that is moved and scaled but not turned. At twice
    // the size, a local span from 10 to 50 becomes 80 wide.
    static Rectangle boxOf(const DisplayNode& node) {
        const Rectangle box = node.getBounds();
        const Point from = node.localToGlobal({box.x, box.y});
        const Point to = node.localToGlobal({box.right(), box.bottom()});
        return {from.x, from.y, to.x - from.x, to.y - from.y};
    }

    void expectCounters(const std::string& hud) {
        see(Target(concat(player().held("fish"))).in(hud));
        see(Target(concat(player().held("coins"))).in(hud));
        // The souls are followed by a slash and more text, so only the beginning can be compared.
        see(containing(concat(player().held("souls"), "/")).in(hud));
    }

    // Needs the result window of a raid that was entered from home, because a raid entered from
    // the map leads back there first.
    void comeHome() {
        tap("Continue");
        expectCounters("window_hud_home");
        EXPECT_FALSE(player().raid);
    }
};

TEST_F(Raiding, TheCatsGoThroughAllRooms) {
    startGrown();
    tap("Map");
    tap("Juniper Moss");
    see(window("window_hud_raid"));
    step("kitchen");
    see("0/2");
    EXPECT_FALSE(sees("Next room"));

    attempt(first(rules::FISH_BOX), LOSES);
    watch("theft lost");
    see(picture("ui_icon_noise"));
    attempt(first(rules::FISH_BOX), WINS);
    watch("theft won");
    attempt(first(rules::HOST_CAT), WINS);
    watch("attack won");
    winKeys();
    see("2/2");
    step("door open");
    expectCounters("window_hud_raid");
    goOn();

    see("0/2");
    attempt(first(rules::HOST_CAT), LOSES);
    watch("attack lost");
    winKeys();
    goOn();

    see("Last room");
    // Opens each menu and closes it again without acting, so every target is still there for the
    // second loop.
    for (const rules::Item& target : targets()) {
        choose(target);
        step("menu");
        back();
    }
    for (const rules::Item& target : targets())
        attempt(target, WINS);
    see("There is nothing left to take!");
    // One fight was lost on the way, in the second room, so one healthy cat is missing.
    see(Target("-1").near("Healthy cat"));
    std::string bandages;
    // Asks for the hurt mark of each of the five places in the result and keeps the first letter
    // of each answer. Exactly one of the five letters has to be an s, for the cat that lost.
    for (const char* index : {"0", "1", "2", "3", "4"})
        bandages += LinkAnswers(concat("{type: link/missioncatresult, index: ", index,
                                       ", parameter: isHurt, showIfTrue: true}"))
                        .ask()[0];
    EXPECT_EQ(std::ranges::count(bandages, 's'), 1) << "one of the five shows that it was hurt: " << bandages;
    step("result", 2s);
    tap("Continue");
    tap("Home");
    expectCounters("window_hud_home");
}

TEST_F(Raiding, AHouseOfTenRoomsWithACrowdInOneIsPlayedToTheEnd) {
    constexpr std::int32_t CROWD = 18;
    std::vector<std::int32_t> things(ROOMS, 2);
    things[3] = CROWD;
    start();
    enterHouse(things);
    step("five signs");
    // The number is changed in the middle of the raid and told to the client, whose counter has to
    // follow.
    arrange([](rules::Turn& turn) {
        turn.player.raid->place.the(rules::MISSION).num2 = 20;
        rules::tellRaid(turn);
    });
    see("0/20");
    for (std::int32_t room = 0; room < ROOMS; ++room) {
        step("room", 2s);
        for (const rules::Item& target : targets())
            attempt(target, WINS);
        // The last room has no way onward; winning everything in it ends the raid.
        if (room + 1 < ROOMS) {
            waitForCalm();
            tap("Next room");
            pass(4s);
        }
    }
    see("There is nothing left to take!");
    comeHome();
}

TEST_F(Raiding, NothingInAnyRoomLiesUnderAButtonInAWindowOfAnyShape) {
    constexpr std::int32_t PLACES = 17;
    // Finds buttons by what they are, nodes with a touch adapter, so that buttons without a known
    // text or picture count too.
    const Target anyButton("any button", [](const Sight& sight) {
        return sight.nodesThat([](const DisplayNode& node) {
            const auto* touch = dynamic_cast<const DisplayNodeTouch*>(&node);
            return touch && touch->hasAdapter();
        });
    });
    start();
    enterHouse(std::vector(ROOMS, PLACES));
    // Leaves out the tenth room, which is drawn like the first and has no button to the next one.
    for (std::int32_t room = 0; room + 1 < ROOMS; ++room) {
        pass(4s);
        arrange([](rules::Turn& turn) {
            rules::Item& mission = turn.player.raid->place.the(rules::MISSION);
            // Opens the door without any theft or fight. All 17 things stay in the room, and the
            // button to the next room is among those they are compared with.
            mission.nums["keysFound"] = mission.nums["keysRequired"];
            rules::tellRaid(turn);
        });
        see("Next room");
        for (const Size stage : {Size{960, 640}, {1422, 640}, {960, 720}, {960, 1600}, {960, 2120}}) {
            application().onResize(stage);
            pass(1s);
            // One look serves for both the targets and the buttons, so their places belong to the
            // same moment.
            const Sight now = sight();
            for (const rules::Item& target : targets()) {
                const Rectangle place = boxOf(*widget(target.id).find(now).at(0));
                // An empty rectangle meets no other, so without this check a target without a size
                // would always pass.
                ASSERT_FALSE(place.empty());
                for (const DisplayNode* button : now.shown(anyButton.in("window_hud_raid").find(now)))
                    EXPECT_TRUE(place.intersection(boxOf(*button)).empty())
                        << "room " << room << ", " << stage.width << " x " << stage.height << ", at " << place.x << ", "
                        << place.y;
            }
        }
        application().onResize(root().stageSize());
        tap("Next room");
    }
}

TEST_F(Raiding, AnAttackThatCanWinNoSoulsSaysSo) {
    arrange([](rules::Turn& turn) { turn.set("souls", 1000); });
    start();
    enterRaid();
    settle(WINS);
    choose(first(rules::HOST_CAT));
    see(containing("wins no souls"));
    step("full storage");
    tap("Attack");
    waitForCalm();
    // The storage was full before the fight, so even a victory leaves the number as it was.
    EXPECT_EQ(player().held("souls"), 1000);
}

TEST_F(Raiding, ALongPhoneShowsOnlyTheTargetsOfTheRoomEvenWhenItIsTurnedOnTheWay) {
    constexpr Size STAGE{1422, 640};
    startGrown();
    enterRaid();
    RaidField& field = world().view().raidField();
    for (int room = 0; room < 3; ++room) {
        field.onResize({960, 720});
        // Moves the view alone; the rules aren't asked, so no keys are needed.
        field.updateRoom(room);
        pass(1500ms);
        // The stage changes 1.5 seconds after the room does, to catch the view on its way.
        field.onResize(STAGE);
        pass(2s);
        for (const auto& [id, item] : player().raid->place.items) {
            if (IFieldWidget* target = field.findWidget(id)) {
                const double x = target->node().localToGlobal().x;
                // A box keeps its room in num1, a cat in its named numbers.
                const int itsRoom = item.type == rules::FISH_BOX ? item.num1 : item.nums.at("roomIdx");
                // Works in both directions: things of this room must be in view, and those of
                // other rooms out of it. With the margin of 70, in view means between -70 and
                // 1492.
                EXPECT_EQ(x > -70 && x < STAGE.width + 70, itsRoom == room) << "room " << room << ", at " << x;
            }
        }
    }
}

TEST_F(Raiding, ACatThatIsFarOutmatchedComesHomeInAComa) {
    start();
    enterRaid();
    const rules::Item host = first(rules::HOST_CAT);
    // Raises the guard far above the visiting cat, so that the lost fight leads to a coma. The
    // salts wished for at home are the sign of it.
    arrange([&](rules::Turn& turn) { turn.player.raid->place.items.at(host.id).num1 = 10; });
    attempt(host, LOSES);
    waitForCalm();
    tap("Leave");
    tap("End the raid");
    comeHome();
    scrollTo(picture("field_wish_salts"));
}

TEST_F(Raiding, WhyAGuardWhoHasWonIsLeftAloneIsToldOnce) {
    sandbox().game.surprises = {rules::Surprise::HINTS};
    startGrown();
    enterRaid();
    attempt(first(rules::HOST_CAT), LOSES);
    see(containing("wide awake"));
    // Closes the explanation without finishing it, so it is due again in the next raid. Only after
    // Next, further below, does it stay away.
    back();
    tap("End the raid");
    see("The raid is over");
    step("no guide", 2s);
    EXPECT_FALSE(sees(containing("wide awake")));
    comeHome();

    enterRaid();
    attempt(first(rules::HOST_CAT), LOSES);
    see(containing("wide awake"));
    step("guide");
    tap("Next");
    winKeys();
    goOn();
    attempt(first(rules::HOST_CAT), LOSES);
    waitForCalm();
    // Gives the explanation time to appear, so that its absence means something.
    pass(2s);
    EXPECT_FALSE(sees(containing("wide awake")));
}

TEST_F(Raiding, AKeyIsDroppedEvenInALostFightAndCountsWhenItHasLanded) {
    start();
    arrange([](rules::Turn& turn) { turn.give({{"fish", 8'888'000}, {"coins", 8'888'000}}); });
    enterRaid();
    const rules::Item host = first(rules::HOST_CAT);
    arrange([&](rules::Turn& turn) {
        // Gives the key to the very guard who is about to win, and tells the client, which would
        // otherwise not know of it.
        turn.player.raid->place.items.at(host.id).bit = true;
        rules::tellRaid(turn);
    });
    attempt(host, LOSES);
    see(picture("field_wish_key"));
    // Checked while the key is still in the air: the counter may rise only when it has landed.
    EXPECT_TRUE(sees("0/2"));
    step("flight", 400ms);
    see("1/2");
}

TEST_F(Raiding, ToolsRaiseTheChanceAndAreBoughtOnTheWay) {
    startGrown();
    arrange([](rules::Turn& turn) {
        turn.set("net", 2);
        turn.set("claws", 0);
    });
    // Read before anything is bought, as the base for the price at the end.
    const int coins = player().held("coins");
    enterRaid();

    choose(first(rules::FISH_BOX));
    step("theft");
    tap(picture("ui_icon_next").in("window_theft"));
    tap(picture("ui_icon_net"));
    see(picture("ui_icon_done").in("window_theft"));
    step("net chosen");
    tap("Steal");
    step("net used", 400ms);
    EXPECT_EQ(player().held("net"), 1);

    const rules::Item host = first(rules::HOST_CAT);
    choose(host);
    step("attack");
    const auto shownChance = [] {
        // Turns the link's answer back into percent. The answer is one minus the chance raised to
        // 1.5, so 0.875 leaves 0.125, whose power of 1 / 1.5 is 0.25, a chance of 25.
        return 100 * std::pow(1 - std::stod(LinkAnswers("{type: link/attack, parameter: killChanceInverted}").ask()),
                              1 / 1.5);
    };
    const auto factor = [](const rules::Item& item) { return item.nums.at("killChanceFactorPromille") / 1000.0; };
    // The guard's and the chosen cat's factors, each stored in thousandths, multiply to a chance
    // in percent: 5000 and 8000 give 5 * 8 = 40.
    const double rolled =
        factor(host) * factor(player().raid->place.items.at(world().raidGlobals().attack().killerOrNull()->id()));
    EXPECT_NEAR(shownChance(), rolled, 0.01);

    tap(picture("ui_icon_claws"));
    step("offer");
    tap("Buy and use");
    see(picture("ui_icon_done").in("window_attack"));
    step("claws bought");
    // Claws multiply the chance by 1.4, up to a limit of 95: 40 becomes 56, while 70 would be 98
    // and stays at 95.
    EXPECT_NEAR(shownChance(), std::min(rolled * 1.4, 95.0), 0.01);
    tap("Attack");
    watch("claws used");
    // There were none before, and one is used in this attack, so the 5 coins bought three.
    EXPECT_EQ(player().held("claws"), 2);
    EXPECT_EQ(player().held("coins"), coins - 5);
    expectCounters("window_hud_raid");
}

TEST_F(Raiding, ARaidIsGivenUpWithTheBackKey) {
    start();
    enterRaid();
    choose(first(rules::FISH_BOX));
    back();
    seeNo("Who sneaks up?");
    // One press closes the menu and no more; the question comes with the second.
    EXPECT_FALSE(sees("Had enough?"));
    back();
    step("question");
    tap("Stay");
    tap("Leave");
    tap("End the raid");
    see(containing("empty paws"));
    step("result");
    back();
    expectCounters("window_hud_home");

    enterRaid();
    pass(1s);
    back();
    see("Had enough?");
}

TEST_F(Raiding, ARaidEndsWhenNoCatCanGoOn) {
    start();
    arrange([](rules::Turn& turn) {
        // The list is asked for anew in each round, because every injury shortens it. One healthy
        // cat is left, whose defeat ends the raid.
        while (rules::healthyCats(turn).size() > 1)
            rules::setHealth(turn, *rules::healthyCats(turn).back(), HomeCatState::Injured);
        // One point short of the full 30, so that even the lost fight completes the cat's growth.
        rules::healthyCats(turn).front()->nums["expNum"] = 29;
    });
    enterRaid();
    attempt(first(rules::HOST_CAT), LOSES);
    see("Your cats are all hurt, and limp home.");
    see("Fully grown");
    EXPECT_FALSE(sees("29/30"));
    step("result", 2s);
    comeHome();
}

TEST_F(Raiding, TheThirdFailedTheftWakesTheHouse) {
    start();
    arrange([](rules::Turn& turn) {
        turn.set("souls", 1000);
        for (rules::Item* cat : rules::healthyCats(turn)) {
            cat->num1 = 2;
            // Just short of the next level, so that the little gained in this raid is enough for
            // it.
            cat->nums["expNum"] = 19;
        }
    });
    enterRaid();
    hover(picture("ui_icon_hush"));
    see(containing("The last one wakes the house"));
    step("tip");
    for (int theft = 0; theft < 2; ++theft)
        attempt(first(rules::FISH_BOX), LOSES);
    see("One more noise wakes the house!");
    step("last warning", 2s);
    for (const rules::Item& target : targets()) {
        choose(target);
        step("menu");
        // The warning belongs to thefts, which make the noise, and must not appear when a cat is
        // attacked.
        EXPECT_EQ(sees("One more noise wakes the house!"), target.type == rules::FISH_BOX) << "over the menu's title";
        back();
    }
    attempt(first(rules::FISH_BOX), LOSES);
    see(Target("-15").in("window_raid_result"));
    see(containing("Too much noise"));
    see("Level up!");
    step("result");
    comeHome();
}

TEST_F(Raiding, ARaidNeedsEnergy) {
    start();
    arrange([](rules::Turn& turn) { turn.set("energy", 1); });
    tap("Map");
    tap("Hazel Pennywhistle");
    see("Fill up");
    back();
    tap("Hazel Pennywhistle");
    tap("Fill up");
    // Filling up doesn't start the raid, so the opponent is tapped again. The raid then takes 2 of
    // the 10 energy.
    tap("Hazel Pennywhistle");
    see(window("window_hud_raid"));
    EXPECT_EQ(player().held("energy"), 8);
}

TEST_F(Raiding, AnAttackNeedsFish) {
    start();
    arrange([](rules::Turn& turn) { turn.set("fish", 0); });
    enterRaid();
    attempt(first(rules::HOST_CAT), WINS);
    see(window("window_message_not_enough_fish"));
    step("refused");
    tap("OK");

    back();
    // With no fish an attack can't be paid, but a theft can still be tried. Its loot pays for the
    // attack that follows.
    attempt(first(rules::FISH_BOX), WINS);
    attempt(first(rules::HOST_CAT), WINS);
    waitForCalm();
    EXPECT_GT(player().held("souls"), 30);
    expectCounters("window_hud_raid");
}

TEST_F(Raiding, TheServerClosesARaidInTheMiddleOfAnAttack) {
    start();
    enterRaid();
    // With another raid id, the server ignores the attack, so that the client keeps waiting for the outcome.
    arrange([](rules::Turn& turn) { ++turn.player.raid->id; });
    attempt(first(rules::HOST_CAT), WINS);
    step("scuffle", 5s);
    // Five seconds have passed without an answer, and the action must still be waiting for one.
    EXPECT_FALSE(world().view().raidField().isIdle());
    arrange([](rules::Turn& turn) {
        // The id is put back first, so that the closing concerns the raid the client knows.
        --turn.player.raid->id;
        rules::closeRaid(turn, RaidCloseReason::Timeout);
    });
    see("The raid is over");
    comeHome();
}

TEST_F(Raiding, TheLineIsCutInTheMiddleOfATheft) {
    allowComplaint("[Connection]");
    start();
    enterRaid();
    settle(WINS);
    const rules::Item box = first(rules::FISH_BOX);
    const int fish = player().held("fish");
    const int prize = box.hidden.at("prize");

    choose(box);
    // The place is found before the lines are cut, so that the tap follows the cut at once.
    const Point button = placeOf("Steal");
    sandbox().host.server.cutLines();
    tapAt(button);
    see(Target(concat(fish + prize)).in("window_hud_raid"));
    EXPECT_EQ(player().held("fish"), fish + prize);

    // If the connection doesn't come back, the raid is over, and the player keeps the loot.
    attempt(first(rules::FISH_BOX), WINS);
    // Lets the theft reach the server before the wire is closed; otherwise there would be no
    // second prize to keep.
    pass(1s);
    sandbox().host.closeWire();
    see("Lost the thread");
    sandbox().host.openWire();
    tap("Try again");
    // Both boxes hold the same prize: with 500 fish and a prize of 30, the player comes home with
    // 560.
    see(Target(concat(fish + 2 * prize)).in("window_hud_home"));
    EXPECT_FALSE(player().raid);
}

TEST_F(Raiding, RevengeIsTakenFromTheJournal) {
    startGrown();
    arrange([](rules::Turn& turn) { turn.set("energy", 1); });
    const Target news = picture("ui_icon_news").in("window_hud_home").nth(2); // the first two are on other buttons
    see(news);
    tap("Journal");
    see("Stole 30 fish");
    see("1 h ago");
    see("Hurt a cat");
    // A smaller y is higher on the screen.
    EXPECT_LT(placeOf("Otto Crumble").y, placeOf("Juniper Moss").y) << "the latest comes first";
    step("journal");
    tap("Revenge");
    see("Not enough energy");
    tap("Fill up");

    // Opening the journal has marked the news as read.
    seeNo(news);
    tap("Journal");
    const int energy = player().held("energy");
    // Picks the entry by the text beside its button, since each entry has a button of the same
    // name. Only this entry may be gone at the end.
    tap(Target("Revenge").near("Hurt a cat"));
    tap("Leave");
    EXPECT_EQ(player().held("energy"), energy - 2);
    tap("End the raid");
    comeHome();
    tap("Journal");
    see("Stole 30 fish");
    EXPECT_FALSE(sees("Hurt a cat"));
}

TEST_F(Raiding, TheJournalFillsOnceWordHasGotRound) {
    start();
    tap("Journal");
    see("Nobody has raided your home lately.");
    step("empty");

    arrange(rules::spreadWord);
    // Raids by others take time to happen, so the clock is moved on until there are enough entries
    // to scroll through.
    pass(25min);
    seeNo("Nobody has raided your home lately.");
    step("full");
    scrollTo(Target("Revenge").nth(4));
    step("scrolled");
}

} // namespace quintfell
