/*
 * Puts buildings into a staged world and checks what interface links answer about them and what
 * interface actions send or complain about. A test first sets configuration, styles and stats,
 * then changes the home's models, and finally asks links by type and parameter or runs actions
 * written as YAML. An answer is compared as text, with "show" or "hide" for visibility, while a
 * run yields the logged lines, either warnings or the command sent. Since these share one log,
 * setup lines are drained before the lines of a step are compared.
 */
#include "game/home/home_globals.h"
#include "tests/bindings/world_stage.h"
#include "world/home/construction_widget.h"
#include "world/home/home_field.h"
#include "world/view.h"

namespace quintfell {
namespace {

class BuildingBindings : public WorldStage {
protected:
    // Adds a soul storage of the type 14 to the garden and selects it.
    void select(std::string_view style, std::string_view flags = "", std::string_view more = "") {
        // Described before the storage is made, because its descriptor refers to the style by this
        // name.
        describe("storage_style", style);
        // The argument "more" extends the item's own fields, such as timeTo, while "flags" extends
        // its descriptor, such as hasUpgrades. Left empty, they leave a trailing comma, which YAML
        // accepts in a flow mapping.
        m_storage = items.make<Souls>(concat("{id: 9, type: 14, ", more, "}"),
                                      concat("{widgetStyle: storage_style, ", flags, "}"));
        world.view().homeField().addWidget(std::make_unique<ConstructionWidget>(*m_storage, world));
        home.selectConstruction(*m_storage);
        // Drops what the setup logged, so that later comparisons see only the lines of the step
        // under test.
        log.take();
    }

    // Sets the real values; a pending local change is added separately with addStatsLocalDelta().
    void setStats(std::initializer_list<std::pair<const char*, int>> stats) {
        for (const auto& [name, value] : stats)
            world.statsList().updateStatsRealValue(name, value);
    }

private:
    // The widget and the home are handed a plain reference, so the owner has to outlive select().
    std::shared_ptr<Souls> m_storage;
};

TEST_F(BuildingBindings, TheFactoryMakesTheToolThatIsShown) {
    // The first recipe isn't offered: index 0 shows product 2 at a price of 40, and index 1 is
    // already past the end.
    configure(R"({tool_factory_recipe: [{product_type: 77, price: {packed_type: 1, num: 9}},
                                        {product_type: 2, price: {packed_type: 1, num: 40}}]})");
    log.take();
    // A fractional index is cut down, so 0.9 still means the first recipe. A negative one gives an
    // empty number rather than a hidden one.
    expectAnswers("link/factoryrecipe", {{"parameter: productName", "'name2'"},
                                         {"parameter: productIcon56", "'icon2'"},
                                         {"parameter: productIcon80", "'large2'"},
                                         {"parameter: priceIcon40", "'small1'"},
                                         {"parameter: priceIcon56", "'icon1'"},
                                         {"parameter: priceIcon80", "'large1'"},
                                         {"parameter: priceNum, index: 0.9", "40"},
                                         {"index: 1", "hide"},
                                         {"index: -1, parameter: priceNum", ""}});
    // Run twice, before and after a factory is registered, to show that the same action first
    // warns and then sends its command.
    const char* start = "{type: action/factoryrecipe, action: start}";
    EXPECT_EQ(run(start), Lines{"W [FactoryRecipeAction] factory not found"});

    const auto factory = items.make<ToolFactory>("{id: 6}", "{active: true}");
    home.factory().updateAgent(*factory);
    expectAnswers("link/factory", {{"parameter: isLocked", "hide"},
                                   {"parameter: isInProduction", "hide"},
                                   {"parameter: isProductionReady", "show"}});
    EXPECT_EQ(run(start), Lines{"who: 7 item: 6 choice: 1 arg1: 1"});
}

TEST_F(BuildingBindings, TheRowsOfCollectionsFollowTheScrollAndWhatThePlayerSees) {
    configure(R"({collection_recipe: [
        {price: {packed_type: 2, num: 5}, ingredient: [{packed_type: 2, num: 3}], main_result: [{packed_type: 1, num: 1}]},
        {price: {packed_type: 1, num: 8}, main_result: [{packed_type: 1, num: 1}, {packed_type: 2, num: 1}]}]})");
    // Exactly the 3 pieces that the first recipe needs, so equality counts as enough.
    home.materials().updateRealNum(2, 3);
    // A result counts as defined when the recipe has a single main result. The second recipe has
    // two, so its icon is empty and its flag is hidden.
    expectAnswers("link/collectionrecipe", {{"parameter: hasEnoughIngredients", "show"},
                                            {"parameter: priceIcon40", "'small2'"},
                                            {"parameter: priceIcon56", "'icon2'"},
                                            {"parameter: priceIcon80", "'large2'"},
                                            {"parameter: priceNum", "5"},
                                            {"parameter: hasDefinedResult", "show"},
                                            {"parameter: resultIcon80", "'large1'"},
                                            {"parameter: resultTip", "default:about1"},
                                            {"parameter: resultIcon80, visualIndex: 1", ""},
                                            {"parameter: hasDefinedResult, visualIndex: 1", "hide"}});
    // The stock is now 3 - 5 = -2, which is shown as 0 and no longer suffices.
    home.materials().addLocalDelta(2, -5);
    expectAnswers("link/collectionrecipeingr", {{"parameter: numHas", "0"},
                                                {"parameter: numNeed", "3"},
                                                {"parameter: hasEnough", "hide"},
                                                {"parameter: icon80", "'large2'"},
                                                {"parameter: tip", "default:about2"},
                                                {"index: 1", "hide"}});

    // This link stays alive across the scroll, so its updates can be counted. It gives no visual
    // index and thus follows the top row.
    LinkAnswers price("{type: link/collectionrecipe, parameter: priceNum}");
    home.collections().recipeScroll().setIndex(1);
    // The link hears of the scroll only when frames pass, so the count must be read after this.
    frames();
    EXPECT_EQ(price.updates(), 1);
    EXPECT_EQ(price.ask(), "8");
    // Visual indices are relative to the scroll: 1 + 1 is row 2, past the two recipes. The warning
    // names the visual index, not the row.
    EXPECT_EQ(run("{type: action/collectionrecipe, visualIndex: 1}"),
              Lines{"W [CollectionRecipeAction] recipe not found: 1"});

    expectAnswers("link/collections", {{"parameter: isScrollLocked", "hide"}});
    // While the build plays, the scroll is locked and the given result, 4 pieces of type 2, is
    // what the result link shows.
    home.collections().playBuild(0, {*ItemUnit::tryCreate(2, 4, home.stylesLib())});
    expectAnswers("link/collections", {{"parameter: isScrollLocked", "show"}});
    expectAnswers("link/collectionbuildres", {{"parameter: num", "4"}, {"index: 1", "hide"}});
}

TEST_F(BuildingBindings, AMenuShowsTheLinesAndRunsTheButtonsOfItsStyle) {
    // Asked before anything is selected, the menu is hidden and its title empty, and the upgrade
    // is refused with a warning.
    expectAnswers("link/constructionmenu", {{"", "hide"}, {"parameter: title", ""}});
    EXPECT_EQ(run("{type: action/construction, action: upgrade}"),
              Lines{"W [ConstructionAction] selected construction not found"});

    TestResources::text("storage_use", "Use");
    TestResources::text("storage_title", "Souls");
    // The button's first action presses the same button again, which tests re-entry. The second
    // stat has a type that no one knows, which must not disturb its neighbours.
    select(R"(contextMenuDesc: {title: storage_title,
        stats: [{label: storage_use, type: gamestat/gamestat, stat1: held, stat2: room}, {type: odd},
                {type: gamestat, stat: room}],
        buttons: [{icon: hand, text: storage_use, actions: [{type: action/construction, action: button, index: 0},
                                                {type: action/construction, action: upgrade}]}]})",
           "hasUpgrades: true");
    setStats({{"held", 7}, {"room", 10}});
    // This pending change must not show: the menu reads real values, so the stat stays at 7/10
    // instead of 8/10.
    world.statsList().addStatsLocalDelta("held", 1);
    expectAnswers("link/constructionmenu", {{"", "show"},
                                            {"parameter: title", "'Souls'"},
                                            {"parameter: hasUpgrades", "show"},
                                            {"parameter: isUpgradeEnabled", "hide"},
                                            {"parameter: hasActiveProcess", "hide"},
                                            {"parameter: isUpgrading", "hide"},
                                            {"parameter: isEnoughMaterials", "hide"}});
    expectAnswers("link/constructionmenustat", {{"parameter: label", "'Use'"},
                                                {"parameter: value", "'7/10'"},
                                                {"parameter: value, index: 1", ""},
                                                {"parameter: value, index: 2", "10"},
                                                {"index: 3", "hide"}});
    expectAnswers("link/constructionmenubutton",
                  {{"parameter: text", "'Use' show"}, {"parameter: icon", "'hand' show"}, {"index: 1", "hide"}});
    // The style has no upgradeWindow, so the window link still shows itself, but its title is
    // empty and a complaint is logged.
    expectAnswers("link/upgradewindow", {{"", "show"}, {"parameter: title", ""}});
    EXPECT_EQ(complaints(),
              (Lines{"W [UILinkConstructionMenuStat] unknown stat type: odd", "W Upgrade window not configured"}));

    // The inner press is refused, yet the remaining action still runs and sends the upgrade. The
    // second tap gives the same lines, which proves that the running mark is lifted once the
    // button is done.
    for (int tap = 0; tap < 2; ++tap)
        EXPECT_EQ(run("{type: action/construction, action: button, index: 0}"),
                  (Lines{"E [ConstructionAction] button is running already: index=0", "who: 7 item: 9 choice: 10"}));
    // Without an index the action falls back to -1, which no button matches.
    EXPECT_EQ(run("{type: action/construction, action: button}"),
              Lines{"E [ConstructionAction] no button desc found: index=-1"});
}

TEST_F(BuildingBindings, AMenuKnowsWhatItsConstructionDoesAndCouldDo) {
    // An upgrade is looked up at the current level minus one, so level 1 below uses the first
    // entry, priced at 500. The player then holds exactly 500, which is enough.
    configure("{upgrades_map: [{type_id: 14, upgrades: [{price: [{packed_type: 2, num: 500}]}]}]}");
    select("{contextMenuDesc: {}, upgradeWindow: {levelStat: level}}", "isUpgradeEnabled: true, isUpgrading: true",
           "timeTo: 5");
    setStats({{"level", 1}});
    home.materials().updateRealNum(2, 500);
    // The flags come from the descriptor alone: hasUpgrades stays hidden although the map has an
    // upgrade for this type. The active process follows from timeTo.
    expectAnswers("link/constructionmenu", {{"parameter: hasUpgrades", "hide"},
                                            {"parameter: isUpgradeEnabled", "show"},
                                            {"parameter: hasActiveProcess", "show"},
                                            {"parameter: isUpgrading", "show"},
                                            {"parameter: isEnoughMaterials", "show"}});
}

TEST_F(BuildingBindings, AButtonThatHasFailedCanBePressedAgain) {
    struct Fault final : UIAction {
        using UIAction::UIAction;
        void execute() const override { throw std::runtime_error("fault"); }
    };
    // The type factory is process-wide, so the static makes sure the type is added once even if
    // the test is repeated in one run. The comma turns the call into a value to initialise with.
    [[maybe_unused]] static const bool once = (TypeFactory::instance().add<Fault>("action/fault"), true);
    select("contextMenuDesc: {buttons: [{actions: [{type: action/fault}]}]}");
    // If the exception left the running mark set, the second tap would log a refusal instead of
    // throwing.
    for (int tap = 0; tap < 2; ++tap)
        EXPECT_THROW(run("{type: action/construction, action: button, index: 0}"), std::runtime_error);
}

TEST_F(BuildingBindings, AnUpgradeShowsTheStepFromTheCurrentLevel) {
    configure(R"({upgrades_map: [{type_id: 14, upgrades: [
        {}, {time: 90000, player_level_to_unlock: 4, price: [{packed_type: 2, num: 500}]}]}]})");
    TestResources::text("storage_title", "Level {0}");
    TestResources::text("storage_about", "Room for souls");
    select(R"({normalAnimation: {composite: hut}, upgradeWindow: {
        title: storage_title, description: storage_about, levelStat: level, stats: [
        {type: number, label: storage_about, statCurrent: room, statNext: more},
        {statCurrent: room, statNext: room, statTime: wait}, {statCurrent: room, statNext: unset}]}})",
           "isUpgradeEnabled: true");
    // No level is set yet, so it counts as 0: the title shows the next level, 1, and there is no
    // upgrade entry to take a duration or a price from.
    expectAnswers("link/upgradewindow", {{"parameter: title", "'Level 1'"},
                                         {"parameter: hasDuration", "hide"},
                                         {"parameter: playerLevelRequired", ""},
                                         {"parameter: price, priceIndex: 0", "hide"}});

    // Level 2 selects the second entry and the title "Level 3". Its time of 90,000 ms reads 01:30,
    // and the wait of 5,000 ms reads 00:05.
    setStats({{"level", 2}, {"room", 3}, {"more", 5}, {"wait", 5000}});
    // A stat delta is next minus current, 5 - 3 = +2, and is hidden when both are equal. A stat
    // time without a format is hidden as well. When a stat index and a price index are both given,
    // the stat index decides, so priceNum is then an unknown parameter.
    expectAnswers("link/upgradewindow",
                  {{"parameter: title", "'Level 3'"},
                   {"parameter: description", "'Room for souls'"},
                   {"parameter: isUpgradeEnabled", "show"},
                   {"parameter: hasDuration", "show"},
                   {"parameter: duration, timeFormat: {type: time/mmss}", "'01:30'"},
                   {"parameter: playerLevelRequired", "4"},
                   {"parameter: spineAnimation", "hide"},
                   {"parameter: compositeAnimation", "'hut' show"},
                   {"parameter: price, priceIndex: 0", "show"},
                   {"parameter: priceIcon40, priceIndex: 0", "'small2' show"},
                   {"parameter: priceIcon56, priceIndex: 0", "'icon2' show"},
                   {"parameter: priceIcon80, priceIndex: 0", "'large2' show"},
                   {"parameter: priceNum, priceIndex: 0", "500 show"},
                   {"parameter: priceNum, priceIndex: 1", "hide"},
                   {"parameter: stat, statIndex: 0, statType: number", "show"},
                   {"parameter: stat, statIndex: 1, statType: number", "hide"},
                   {"parameter: statText, statIndex: 0", "'Room for souls' show"},
                   {"parameter: statCurrent, statIndex: 0", "3 show"},
                   {"parameter: statNext, statIndex: 0", "5 show"},
                   {"parameter: statDelta, statIndex: 0", "'+2' show"},
                   {"parameter: statDelta, statIndex: 1", "hide"},
                   {"parameter: statNext, statIndex: 2", "0 hide"},
                   {"parameter: statTime, statIndex: 1", "hide"},
                   {"parameter: statTime, statIndex: 1, timeFormat: {type: time/mmss}", "'00:05' show"},
                   {"parameter: statText, statIndex: 3", "hide"},
                   {"parameter: priceNum, statIndex: 0, priceIndex: 0", "hide"}});
    // Now the style lacks contextMenuDesc instead, so the menu is hidden even though a
    // construction is selected.
    expectAnswers("link/constructionmenu", {{"", "hide"}, {"parameter: title", ""}});
    EXPECT_EQ(complaints(), (Lines{"W [UILinkUpgradeWindow][processStat] unknown parameter: priceNum",
                                   "W Upgrade menu not configured"}));
}

} // namespace
} // namespace quintfell
