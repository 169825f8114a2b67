#include "core/reports/report_handlers.h"
#include "platform/store/local_storage.h"
#include "sound/sound_system.h"
#include "tests/support/link_answers.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/ui_stage.h"

namespace quintfell {

namespace {

class GenericActionsTest : public UIStage {
protected:
    using Lines = std::vector<std::string>;

    GenericActionsTest()
        : UIStage({
              .canReloadGame = [this] { return canReload; },
              .reloadGame = [this] { story += "reload;"; },
              .relogon = [this] { story += "relogon;"; },
              .showAppStore = [this] { story += "store;"; },
              .crashApp = [this] { story += "crash;"; },
              .postConsoleCommand = [this](std::string_view line) { return story += line, !line.empty(); },
              .playerInfo = [this]() -> LocalStorage& { return store; },
          }) {}

    static void run(std::string_view action, const Archive& context = {}) {
        const Archive archive(readYaml(concat("do: [{type: action/", action, "}]")), context);
        UIAction::executeActions(UIAction::createList(archive, "do"));
    }

    TemporaryFolder folder;
    LocalStorage store{"player_info", folder.path()};
    bool canReload = false;
    std::string story;
};

} // namespace

TEST_F(GenericActionsTest, AWindowSeesTheContextThatItsActionBuildsAtEachRun) {
    describe("window_place", "elements: [{type: ui/node, links: [{type: link/position, sourceSize: ^size, "
                             "coefX: ^index, coefY: ^coins}]}]");
    globals.namedSizes().update("unit", {1, 1});
    const UIActions actions = UIAction::createList(Archive(readYaml(R"(
        do:
          - type: action/openwindow
            id: window_place
            context:
              - {name: ^size, number: 1}
              - {name: ^size, string: unit}
              - {name: ^coins, links: [{type: link/value, int: 9}, {type: link/gamestats, id: coins}]}
              - {name: ^index, links: [{type: link/size, name: unit}]}
              - {name: ^what}
              - {number: 1})"))
                                                       .with("^index", 3),
                                                   "do");
    EXPECT_EQ(complaints(), (Lines{"W [SerializationContextBuilder][create] unexpected context value for name: ^what",
                                   "W [SerializationContextBuilder][create] unnamed entry"}));
    for (const int coins : {5, 7}) {
        game.stats.updateStatsRealValue("coins", coins);
        UIAction::executeActions(actions);
        frames();
        ASSERT_EQ(windows->debug_windows().size(), 1);
        const DisplayNode& node = controlsOf(windows->debug_windows()[0])[0]->node();
        EXPECT_EQ(node.x(), 3);
        EXPECT_EQ(node.y(), coins);
        EXPECT_EQ(complaints(),
                  Lines{"W [SerializationContextBuilder][build] unexpected data type from '^index' link: UISize"});
    }
    run("closewindow");
    EXPECT_FALSE(windows->anyWindowOpened());
}

TEST_F(GenericActionsTest, AWindowThatOpensItselfComesToAnEnd) {
    open("actionsOnOpen: [{type: action/openwindow, id: window_test}]");
    EXPECT_EQ(complaints().size(), 1);
    frames(2);
    EXPECT_TRUE(windows->isWindowOpen("window_test"));
}

TEST_F(GenericActionsTest, ASignalIsNamedByTheTextsOfItsSuffix) {
    const Subscription row = game.namedSignals.subscribe("row_2", [&] { story += "row;"; });
    const Subscription nameless = game.namedSignals.subscribe("", [&] { story += "nameless;"; });
    run("signal, signal: row, suffixLinks: [{type: link/value, string: _^index}, {type: link/value, int: 5}]",
        Archive().with("^index", 2));
    run("signal");
    EXPECT_EQ(story, "row;");
}

TEST_F(GenericActionsTest, RadioChoicesAreToggledSavedAndLoaded) {
    const std::pair<std::string_view, int> steps[] = {
        {"loadradio, loadAs: ['', b], default: 4", 4},
        {"toggleradio, a: 0, b: 1", 0},
        {"toggleradio, a: 0, b: 1", 1},
        {"saveradio, saveAs: [a, b]", 1},
        {"radio, index: 2", 2},
        {"saveradio, saveAs: [x, y]", 2},
        {"loadradio, loadAs: [x, y], default: 4", 2},
        {"loadradio, loadAs: [b, a, b]", 0},
        {"radioreset", -1},
        {"saveradio, saveAs: [x, y]", -1},
        {"toggleradio, a: 5, b: 6", 5},
    };
    for (const auto& [action, choice] : steps) {
        run(concat(action, ", group: tabs"));
        EXPECT_EQ(globals.getRadioGroup("tabs").getValueOrElse(-1), choice) << action;
    }
    EXPECT_EQ(store.getString("radio_group/tabs"), "b");
}

TEST_F(GenericActionsTest, TheSwitchesOfThePlayerAreSeenByTheirLinks) {
    const auto output = SoundOutput::intoMemory();
    const SoundSystem sound(*output, store, 1);
    std::string links;
    for (const char* option : {"anysound", "soundmute", "musicmute", "fullscreen"})
        links += concat("{type: link/gameoption, option: ", option, ", reson: ", option, "},");
    LinkAnswers answers(links);

    run("switchmusic");
    frames();
    EXPECT_GT(answers.updates(), 0);
    EXPECT_EQ(answers.ask(), "'anysound' 'musicmute'");
    for (const char* action : {"switchsound", "switchmusic", "fullscreen"})
        run(action);
    EXPECT_EQ(answers.ask(), "'anysound' 'soundmute' 'fullscreen'");
}

TEST_F(GenericActionsTest, TheErrorScreenAnswersItsStatus) {
    withoutGame();
    for (const int code : {-1, 0, 2, 3, 6, 7, 8}) {
        globals.setStatusCode(code);
        run("error");
    }
    run("reload");
    canReload = true;
    run("reload");
    run("fullscreen");
    EXPECT_EQ(story, "relogon;relogon;store;crash;relogon;reload;");
    EXPECT_EQ(complaints(), (Lines{"W [ReloadGame][action not available]",
                                   "E [ToggleFullScreen] needs a game, and this screen has none"}));
}

TEST_F(GenericActionsTest, WordsGoToTheConsoleAndToAnalyticsAndInputsAreEmptied) {
    GameAnalyticsHandler::setupHandler([&](const AnalyticsEvent& event) { story += event.data()["eventId"].text(); });
    run("console, action: 'give 5;'");
    run("console, action: ''");
    run("gmaevent, action: shop_seen");
    GameAnalyticsHandler::setupHandler(nullptr);
    EXPECT_EQ(story, "give 5;shop_seen");
    EXPECT_EQ(complaints(), Lines{"W [ConsoleCommand] failed to parse: "});

    globals.setInputTextValue("name", "Tom");
    globals.setInputTextValue("mail", "tom@home");
    run("resettextinputs, inputs: [name]");
    EXPECT_EQ(globals.getInputTextValue("name") + globals.getInputTextValue("mail"), "tom@home");
}

} // namespace quintfell
