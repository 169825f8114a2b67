/*
 * Checks what items and notifications do to the state of the home: its stats, its collections of
 * agents, its windows and its log. Most tests walk through a table of cases in one and the same
 * world. A case therefore has to clean up, by deleting its item or closing its window, before the
 * next one begins. The log counts as a result as well: complaints() hands over the lines since its
 * last call, and they are compared as a whole.
 */
#include "agents/item_agent.h"
#include "game/game_process_list.h"
#include "game/home/home_globals.h"
#include "game/inventory.h"
#include "servermodel/home/home_cat.h"
#include "tests/agents/home_stage.h"

namespace quintfell {

namespace {

// Adds nothing to the stage. TEST_F names the suite after its fixture class, so these tests get a
// name of their own.
class HomeState : public HomeStage {};

static_assert(std::default_initializable<AgentType<Souls>> && !std::default_initializable<AgentType<HomeCat>>,
              "a cat needs the game's constants too, so a row without its \"make\" is a mistake");

// The tables of agents get their rows from many themes. A missing row is only noticed in the log.
TEST_F(HomeState, EveryClassOfItemsAndEveryNotificationIsServed) {
    // The item is added and deleted by the same list, which leaves the id 1 free for the next
    // class.
    for (int itemClass = 0; itemClass <= LAST_CLASS; ++itemClass)
        send({concat("{id: 1, type: ", itemClass, "}")}, "{deleted: [1]}");
    // The notifications carry no arguments, so handlers that look for a target may warn that there
    // is none. Such warnings are filtered out below.
    for (int type = 0; type <= static_cast<int>(HomeNotificationType::PurchaseOfferActivated); ++type)
        notify(concat("notification_type: ", type));

    Lines unserved = complaints();
    // Keeps errors whose source begins with Home and drops everything else, warnings included.
    std::erase_if(unserved, [](const std::string& line) { return !line.starts_with("E [Home"); });
    // Classes 0 and 7 and notification 0 are the ones expected to have no row. A further line here
    // means that a class or a notification was added without one.
    EXPECT_EQ(unserved, (Lines{"E [HomeAgentsFactory] Unexpected item class:0 (typeId=0)",
                               "E [HomeAgentsFactory] Unexpected item class:7 (typeId=7)",
                               "E [HomeNotificationHandler] Unknown notification type:0"}));
}

TEST_F(HomeState, StatsMirrorTheirItemsAndAreZeroWithoutThem) {
    // The num3 of type 6 is 4294967299, which is 4294967296 + 3. The stat is expected to be 3, the
    // lower 32 bits.
    const struct {
        const char* item;
        std::vector<const char*> stats; // their expected values are 1, 2, 3...
    } cases[] = {
        {"type: 3, num1: 1", {"home/fish"}},
        {"type: 4, num1: 1", {"home/coins"}},
        {"type: 15, num1: 1", {"home/stars"}},
        {"type: 25, num1: 1, num2: 2", {"home/energy/amount", "home/energy/max"}},
        {"type: 6, num1: 1, num2: 2, num3: 4294967299",
         {"home/player_level", "home/player_exp", "home/player_exp_next"}},
        {"type: 9, num1: 1, level: 2, max: 3, maxNext: 4",
         {"home/souls/amount", "home/souls/level", "home/souls/max", "home/souls/maxNext"}},
        {"type: 5, level: 1, catLevel: 2, nextCatLevel: 3, soulsForCat: 4, nextSoulsForCat: 5, duration: 6, "
         "nextProductionTime: 7",
         {"home/incubator/level", "home/incubator/catLevel", "home/incubator/catLevelNext", "home/incubator/catPrice",
          "home/incubator/catPriceNext", "home/incubator/productionTime", "home/incubator/productionTimeNext"}},
    };
    // Within a case the stats have different values, counted up from 1 in the order of the names,
    // so two swapped fields make the test fail.
    for (const auto& each : cases) {
        send({concat("{id: 1, ", each.item, "}")});
        int value = 0;
        for (const char* name : each.stats)
            EXPECT_EQ(stat(name), ++value) << name;
        send({}, "{deleted: [1]}");
        for (const char* name : each.stats)
            EXPECT_EQ(stat(name), 0) << name;
    }
}

TEST_F(HomeState, ItemsJoinTheStateAndLeaveIt) {
    // The two cats are patients to ask for medicine with and aren't sent to the world: num2 is 1
    // for an injury and 2 for a coma. They are copied, since the temporary TestHome is gone at the
    // end of the statement.
    const HomeCat injured = *TestHome().make<HomeCat>("{id: 9, num2: 1}", "{}", world->gamec());
    const HomeCat inComa = *TestHome().make<HomeCat>("{id: 9, num2: 2}", "{}", world->gamec());
    // A check must be true while the item is there and false after its deletion. The one for type
    // 2 acts itself: it starts a self raid and looks whether a message went out. Taking the
    // messages empties the list, so the check can be repeated.
    const std::pair<const char*, std::function<bool()>> cases[] = {
        {"type: 25, timeTo: 0", [&] { return world->gameProcesses().find("process/energy_restore") != nullptr; }},
        {"type: 17, num4: 0, num0: 7", [&] { return home().materials().itemRealNum(-17 * 16) == 7; }},
        {"type: 22", [&] { return home().questOrNull() != nullptr; }},
        {"type: 13", [&] { return world->inventory().findPurchaseLot(1) != nullptr; }},
        {"type: 10", [&] { return !world->inventory().getMedicineFor(&injured).empty(); }},
        {"type: 11", [&] { return !world->inventory().getMedicineFor(&inComa).empty(); }},
        {"type: 14", [&] { return home().factory().agentOrNull() != nullptr; }},
        {"type: 5", [&] { return home().incubator().agentOrNull() != nullptr; }},
        {"type: 2", [&] { return home().startSelfRaid(), !sent.take().empty(); }},
    };
    for (const auto& [item, isThere] : cases) {
        for (int update = 0; update < 2; ++update) { // each update lets the item act again
            send({concat("{id: 1, ", item, "}")});
            EXPECT_TRUE(isThere()) << item;
        }
        send({}, "{deleted: [1]}");
        EXPECT_FALSE(isThere()) << item;
    }
}

TEST_F(HomeState, ARefusalOpensItsWindow) {
    const std::pair<int, const char*> cases[] = {
        {4, "not_enough_fish"},
        {5, "not_enough_coins"},
        {6, "not_enough_souls"},
        {15, "not_enough_stars"},
        {21, "not_enough_energy"},
        {7, "too_many_cats_to_incubate"},
        {8, "too_few_cats_to_merge"},
        {9, "no_army"},
        {17, "no_army"},
    };
    for (const auto& [type, message] : cases) {
        const std::string id = concat("window_message_", message);
        // The window takes its name from the parameter forBossAttack, which makes the parameter
        // visible to the test.
        describe(id, "window: {name: ^forBossAttack}");
        notify(concat("notification_type: ", type));
        ASSERT_EQ(openWindows(), id);
        // Types 9 and 17 open the same window, no_army. The name tells them apart: it is "true"
        // for 17 and for no other type in the table.
        EXPECT_EQ(windows->debug_windows().back()->name() == "true", type == 17);
        // A closing window is left out of openWindows(), so the next case sees its own window
        // alone.
        windows->closeTopWindow();
    }
}

TEST_F(HomeState, ABuiltCollectionTakesTheWholePairsOfItsResult) {
    // The arguments are read in pairs. 3 and 20 make one entry with the number 20, while the last
    // 3 has no partner and leads to the warning.
    notify("notification_type: 18, args: [3, 20, 3]");
    EXPECT_EQ(complaints().at(0), "W [HomeNotificationHandler] corrupted");
    ASSERT_EQ(home().collections().lastBuildResult().size(), 1u);
    EXPECT_EQ(home().collections().lastBuildResult()[0].num(), 20);
}

TEST_F(HomeState, ANotificationThatFindsNobodyIsOnlyLogged) {
    // Gives the home a cat with id 1 and an incubator with id 5. The cases name these where an
    // item of the wrong kind is wanted, and 8 where none exists. In the merge case two of three
    // are found, and the line tells which one is null.
    send({"{id: 1, type: 1}", "{id: 5, type: 5}"});
    const std::pair<const char*, const char*> cases[] = {
        {"2, arg1: 5", "W [HomeNotificationHandler] therapy target not found: 5"},
        {"11, arg1: 8", "W [HomeNotificationHandler] born cat not found: 8"},
        {"16, arg1: 1", "W [HomeNotificationHandler] factory not found: 1"},
        {"19, arg1: 8", "W [HomeNotificationHandler] target not found: 8"},
        {"10, arg1: 5, arg2: 1, arg3: 8", "W [HomeNotificationHandler] merge widgets not found: "
                                          "merger=ConstructionWidget cat1=HomeCatWidget cat2=null"},
        {"26", "E [HomeNotificationHandler] Unknown notification type:26"},
    };
    for (const auto& [notification, line] : cases) {
        notify(concat("notification_type: ", notification));
        EXPECT_EQ(complaints(), Lines{line});
        // The cat and the incubator must still be there, and nothing may have been added.
        EXPECT_EQ(field().widgetsContainer().children().size(), 2u);
    }
}

} // namespace

} // namespace quintfell
