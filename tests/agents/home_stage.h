/*
 * Builds a running home in memory, so that a test can play the server and see what the client
 * makes of it. The constructor first describes the resources, then creates the world, the windows
 * and the location of the player, and last gives the item classes their descriptors. A test hands
 * in item lists with send or notify, which apply them at once, and lets time pass with play.
 * Results are read from the stats, the widgets, the open windows, the log and the sent messages.
 * Derived fixtures describe more resources on top and can answer the world's questions about raids
 * themselves.
 */
#pragma once

#include "agents/home_agents.h"
#include "protocol/MsgConfig.pb.h"
#include "protocol/home_numbers.h"
#include "servermodel/config/game_options.h"
#include "servermodel/users/user_dispatcher.h"
#include "tests/support/letter_cat.h"
#include "tests/support/offline_environment.h"
#include "tests/support/test_items.h"
#include "tests/support/ui_stage.h"
#include "world/home/home_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

// A world with the agents of the home, to which a test sends items and notifications. The ground is as large as the
// stage. Cats of level 2 are twice as large as those of level 1. An item's type is the number of its class.
class HomeStage : public UIStage, private IWorldOwner {
protected:
    using Lines = std::vector<std::string>;

    // Has to match the third transform of test_ground in describeHome: that is the place of the
    // slot nest, which conf_home_field gives to the incubator.
    static constexpr Point INCUBATOR_PLACE{600, 300};
    // Loops over the classes run from 0 up to and including this one, so it has to move when a
    // class is added behind it.
    static constexpr int LAST_CLASS = static_cast<int>(HomeItemClass::purchaseOffers);

    // The members declared below, m_offline and m_users among them, are already constructed when
    // this body runs, so the world can be given references to them.
    HomeStage() {
        describeHome();
        world = std::make_unique<World>(stage, STAGE, m_users, static_cast<IWorldOwner&>(*this));
        // Assignment alone would construct the new dispatcher while the old one still lives. The
        // reset makes sure that the two don't overlap.
        windows.reset();
        windows = std::make_unique<UIDispatcher>(*world, world->view().uiNode(), STAGE);
        // 7 is the player's id throughout: the users, the descriptors and the item lists have to
        // agree on it.
        location = std::make_unique<ServerLocation>(7, homeAgents(*world));
        for (int itemClass = 0; itemClass <= LAST_CLASS; ++itemClass)
            describeType(HomeItemClass{itemClass}, "style: test_cat");
        // Gives type 5 a single upgrade for 100 of the packed type 3, and that packed type the
        // style test_goods, whose icon is described below.
        world->applySharedConfig(*testMessage<MsgConfig::SharedConfig>(R"({
            style_map: [{packed_type: 3, style: test_goods}],
            upgrades_map: [{type_id: 5, upgrades: [{price: [{packed_type: 3, num: 100}]}]}]})"));
        field().activate();
        // Drops what the setup itself has logged and sent. Tests compare whole lists, so leftovers
        // would show up as their own results.
        log.take();
        sent.take();
    }

    // Closes the world and the windows while all members still exist. Afterwards the members go in
    // reverse order of their declaration, m_users and m_offline before the location and the world.
    ~HomeStage() override {
        world->close();
        windows->close();
    }

    // Sets the descriptor of all items of a class. The style of a construction is added to the values.
    void describeType(HomeItemClass itemClass, std::string_view values) {
        // The number of the class serves as the type id too. That's why "type: 5" in the text of
        // an item finds the descriptor of class 5.
        location->updateDescriptors(
            testDescriptorList(7, {testDescriptor(static_cast<int>(itemClass), itemClass,
                                                  concat("{widgetStyle: test_construction, ", values, "}"))}));
    }

    // The other fields of the list, such as deleted or notifies, come in rest. One call can
    // therefore bring an item and delete it again.
    void send(const Lines& items, std::string_view rest = "{}") {
        world->applyModelUpdate(location->update(testItemList(7, items, rest), Clock::now()));
    }

    // Takes the inside of a single notification without its braces and sends it in a list that has
    // no items.
    void notify(std::string_view notification) { send({}, concat("{notifies: [{", notification, "}]}")); }

    // A step is a tick of the world and then the stage's frames. Tests that count steps depend on
    // this pairing.
    void play(int count = 1) {
        for (int i = 0; i < count; ++i) {
            world->tick();
            frames();
        }
    }

    HomeField& field() { return world->view().homeField(); }
    HomeGlobals& home() { return world->homeGlobals(); }
    int stat(std::string_view name) { return world->statsList().getRealValue(name); }
    // The widget must exist, as the result of the search is dereferenced unchecked. The offset
    // counts from the widget's position.
    void tapWidget(int id, Point offset = {}) { tap(field().findWidget(id)->position() + offset); }

    // Returns the ids of the windows that aren't closing, the oldest first, without timers.
    std::string openWindows() const {
        std::string ids;
        for (const Ref<UIWindow>& window : windows->debug_windows())
            if (!window->closing() && window->id() != "test_timer")
                ids += (ids.empty() ? "" : " ") + window->id();
        return ids;
    }

    SentMessages sent;
    std::unique_ptr<World> world;
    std::unique_ptr<ServerLocation> location;

private:
    // Runs before there is a world. Being static, it can't reach for members that aren't set yet.
    static void describeHome() {
        loadLetterCat();
        // Slots and transforms belong together by their order: one is at 100, two at 300 and nest
        // at 600. The configs name the slots without the prefix $slot$.
        TestResources::binary("test_ground", compositeRecord(true, {"$slot$one", "$slot$two", "$slot$nest"},
                                                             {Transform::moving(100, 300), Transform::moving(300, 300),
                                                              Transform::moving(600, 300)}));
        TestResources::picture("test_icon", Bitmap::transparent(8, 8));
        TestResources::text("test_title", "Level {0}");
        describe("conf_home_field", R"({background: test_ground, scrollZone: {width: 960, height: 640},
            catSlots: [one, two], incubatorSlots: [nest], soulStorageSlots: [nest]})");
        // The door's ground moves from 0 to -300 in steps of 100. It starts where the first room's
        // ground lies and ends where the last room's does, so a change of one needs a change of
        // the others.
        TestResources::binary("test_room", compositeRecord(true, {"$slot$ground"}, {Transform::moving(0, 0)}));
        TestResources::binary("test_last_room", compositeRecord(true, {"$slot$ground"}, {Transform::moving(-300, 0)}));
        TestResources::binary("test_door", compositeRecord(false, {"$slot$ground"},
                                                           {Transform::moving(0, 0), Transform::moving(-100, 0),
                                                            Transform::moving(-200, 0), Transform::moving(-300, 0)}));
        describe("conf_raid_field", R"({background: test_ground, baseRect: {width: 800, height: 640},
            targetSlots: [[one, two], [nest]],
            rooms: {groundSlot: ground, composites: [test_room, test_last_room], transitions: [test_door]}})");
        describe("conf_boss_screen", R"({bossIdleVariator: {default: i}, bossDefeatedStartAnim: a,
            bossDefeatedVariator: {default: x}, bossSurvivedVariator: {default: y}, bossDefeatedWindow: test_menu,
            bossSurvivedWindow: test_missing, hitHPInterpolationDuration: 3, fighterPathes: [{
                fighterIdleVariators: [{default: i}], fighterWalks: [{anim: i}], strikes: [{fighterAnim: a, bossAnim: b}],
                counterStrikes: [{bossAnim: c, fighterAnim: e, fighterDelay: 2}]}]})");
        describe("conf_matching", "enemiesLimit: 4");
        // The index is the level, starting at 0: level 1 has the scale 1 and level 2 the scale 2.
        describe("conf_base_options", "catScaleByLevel: [1, 1, 2]");
        describe("conf_profit_effect", "{duration: 5}");
        describe("conf_home_merge_start_effect",
                 "{phantomAnimation: i, takeoffAnimation: a, landingAnimation: b, startPause: 2, delay: 3}");
        describe("test_goods", "icon56: test_icon");
        describe("test_balloon", "{alignment: {y: -5}, hitArea: {width: 2, height: 10}}");
        describe("test_cat", R"({idleVariator: {default: i}, injuredVariator: {default: x}, comaVariator: {default: y},
            birthAnimation: c, injuryTherapyAnimation: a, injuryRecoveryAnimation: b, comaTherapyAnimation: s,
            comaRecoveryAnimation: c, injuryTimerStyle: test_timer, wishBalloonStyle: test_balloon,
            wishBalloonPos: {y: -50}, comaWishIcon: test_icon, skillWishIcon: test_icon, contextMenu: test_menu,
            selection: {animIn: move_a, animOut: move_b}})");
        describe("test_construction", R"({lockedAnimation: {spine: move_a}, normalAnimation: {spine: move_i},
            productionAnimation: {spine: move_b}, hitArea: {width: 20, height: 20}, productionTimerStyle: test_timer,
            productionTimerName: test_title, wishBalloonStyle: test_balloon, wishBalloonPos: {y: -50},
            productionReadyIcon: test_icon, contextMenu: test_menu, upgradeEffect: move_e,
            upgradeMarker: {image: test_icon},
            upgradeWindow: {title: test_title, description: test_title, levelStat: home/incubator/level}})");
        for (const char* empty :
             {"test_timer", "test_menu", "conf_movie_screen", "conf_field_focus", "conf_field_scroll"})
            describe(empty, "{}");
        // Must stay last, because the options are read from the configs described above.
        GameOptions::readResources();
    }

    Environment& environment() override { return m_offline.environment; }
    bool cheatsAllowed() const override { return false; }
    // While this class's constructor and destructor run, this answer counts for derived fixtures
    // too, since a virtual call doesn't reach their overrides then.
    bool hasRaid() const override { return false; }
    void leaveRaid(RaidCloseReason) override {}

    OfflineEnvironment m_offline;
    UserDispatcher m_users{7, {}, [](const Value::Bytes&) {}};
};

} // namespace quintfell
