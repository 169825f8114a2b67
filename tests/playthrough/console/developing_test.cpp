/*
 * Drives the developer console by typed lines and checks their effect on the stage, in the log, at
 * the sandbox server and in the running game. A test starts the game, opens the console and types,
 * and closes the console again when it has to tap the game itself. Answers are read from the
 * console's latest message or waited for on the screen. What goes out is checked through the
 * network events and the recorded web calls.
 */
#include "app/application.h"
#include "core/text/concat.h"
#include "display/root/root.h"
#include "game/home/home_globals.h"
#include "game/home/merge_info.h"
#include "game/map/boss_info.h"
#include "game/raid/journal.h"
#include "game/results/mission_result_manager.h"
#include "network/network_events.h"
#include "protocol/item_id.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/sandbox.h"
#include "servermodel/home/home_cat.h"
#include "tests/playthrough/frame/playthrough.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

#include <google/protobuf/message.h>

namespace quintfell {

class Developing : public Playthrough {
protected:
    void toggleConsole() { press({.keyCode = Key::BACKQUOTE}); }

    void startAtConsole() {
        start();
        toggleConsole();
    }

    // Needs an open console, since the keys go to whatever takes them at that moment.
    void command(std::string_view line) {
        type(line);
        press({.keyCode = Key::ENTER});
    }

    // Returns the bounds of everything that the toolbox shows.
    Rectangle shown() { return application().root().children().back()->getBoundsInParent(); }

    // Fails on an empty log, as front() needs one message at least.
    std::string lastLine() { return application().console().getLastMessages(1).front(); }
};

TEST_F(Developing, TheConsoleIsOpenedAndACommandTyped) {
    startAtConsole();
    command("window window_settings");
    see(window("window_settings"));
    // The names of commands depend on case: "window" opened a window, "Window" is unknown.
    command("Window");
    see(containing("Unknown command: Window"));
    step("console");

    // Going back closes the console alone. The settings below it must outlast the second that
    // follows.
    back();
    seeNo(containing("Unknown command"));
    pass(1s);
    see(window("window_settings"));

    toggleConsole();
    // Without a name, the command takes the open window away.
    command("window");
    seeNo(window("window_settings"));
    command("cheat coins 777");
    see("777");
}

TEST_F(Developing, WithoutAGameTheToolboxSaysWhatIsMissing) {
    // This web call never gets an answer, so the log-in can't be completed and the commands run
    // with no world behind them.
    sandbox().web.mishaps["getClientApi"] = {.staysSilent = true};
    launch();
    pass(1s);
    toggleConsole();
    const std::pair<const char*, const char*> answers[]{
        {"token", "Token not found"},
        {"report juggler", "World is not instantiated"},
        {"window window_settings", "Available only after login"},
        {"cheat coins 5", "Unknown command: cheat"},
        {"login tom whiskers", "There is no connection yet"},
    };
    for (const auto& [line, answer] : answers) {
        command(line);
        see(containing(answer));
    }
}

TEST_F(Developing, TheToolboxShowsThingsInTheirPlacesAndTakesThemAway) {
    startAtConsole();
    const Size stage = root().stageSize();
    // Each case has the lines to type and a point that the shown thing must cover in the end. A
    // case may need several lines, because some commands only alter what an earlier one has put
    // there.
    const std::pair<std::vector<std::string>, Point> cases[]{
        {{"ani ui_icon_fish", "ani ui_icon_fish_80"}, {670, 40}},
        {{"progress showcase_progress_bar", "progress 0.4"}, {700, 215}},
        {{"rect 300 200"}, {890, 290}},
        {{"rect ui_panel_window 100 300 20 80 40 40"}, {690, 390}},
        {{"skeleton 12 cat_a idle 2"}, {200, 380}},
        {{"skeletonSlot cat_a idle"}, {300, 250}},
        {{"composites 3 field_starter_pack"}, {300, 150}},
        {{"composite field_starter_pack"}, {800, 550}},
        {{"compositeui gallery_wish"}, {700, 500}},
        {{"strip ui_icon_fish"}, {120, 220}},
        {{concat("externalImage ", application().environment().botAvatars().front(), " 90 90")}, {80, 80}},
        {{"walk cat_anim_walk 500 500 900 500 0.1 siamese"}, {510, 450}},
        {{"sector init ui_progress_sector 0 0", "sector delay 1", "sector step 90", "sector start", "sector stop"},
         {630, 110}},
        {{"sector2 add ui_progress_sector 0 0", "sector2 angles 0 360"}, {660, 130}},
        {{"progressSector init ui_progress_sector 0 0 90 -270", "progressSector value 2"}, {610, 130}},
        {{"showcase ^ui_icon_fish_80$"}, {stage.width / 2 + 20, stage.height / 2 + 120}},
    };
    for (const auto& [lines, place] : cases) {
        for (const std::string& line : lines)
            command(line);
        // The thing may take some frames to reach its place, so the point is waited for rather
        // than checked at once.
        waitUntil(lines.front(), [this, point = place] { return shown().contains(point); });
        // Every case starts from an empty toolbox. Otherwise the leftovers of one case could cover
        // the point of the next.
        command("cls");
        EXPECT_EQ(shown(), Rectangle()) << lines.front();
    }
    // The fraction of the step is dropped: the log shows 200 after one step and 400 after two,
    // where 200.9 would have led beyond 401.
    for (const char* line : {"sector init ui_progress_sector 0 0", "sector step 200.9", "sector start"})
        command(line);
    waitUntil("the second round", [this] { return wasLogged("angleStart, angleEnd: 200, 200"); });
    EXPECT_TRUE(wasLogged("angleStart, angleEnd: 0, 400"));

    // The walk ends in 0, where the case above has 0.1, and must put nothing on the stage.
    command("walk cat_anim_walk 100 500 800 500 0");
    EXPECT_EQ(shown(), Rectangle());

    // The showcase must leave the game its own window manager.
    command("showcase ^window_settings$");
    pass(1s);
    EXPECT_NE(World::current(), nullptr);
}

TEST_F(Developing, CommandsAnswerInTheLog) {
    allowComplaint("Usage: ");
    allowComplaint("[Enum][HomeItemType]");
    startAtConsole();
    // Each line comes with a part of its expected answer. Where that part is the line itself after
    // ">", the console's echo is still the latest message, so the command has added no answer of
    // its own. Numbers that make no sense fall back to something harmless: "last many" gives 16
    // lines and "last -4" gives 0.
    const std::pair<const char*, const char*> answers[]{
        {"env", "clientTag="},
        {"report executors", "Toolbox: "},
        {"report juggler", "Juggler("},
        {"report resLinksTree", "Display Objects without res links on display tree:"},
        {"report respackinfo", "locales: \nPacks states: \n ui1: 2\n"},
        {"report respacklist ui1", "ResPack content list (ui1):\nui"},
        {"report fullrespackslist", "@ui1\r\nui"},
        {"report all", "Usage: report {executors|"},
        {"last many", "Last 16 lines:"},
        {"last -4", "Last 0 lines:"},
        {"disposePack library_dev", "is disposing library_dev"},
        {"disposePack none", ">disposePack none"},
        {"rect 300", "use: rect [style]"},
        {"skeleton 1 cat_a", "Not enough arguments for usage: skeleton"},
        {"skeleton 12abc cat_a idle", ">skeleton 12abc"},
        {"externalImage x 0 5", "externalImage: size should not be 0"},
        {"sector start", "Use init before"},
        {"sector2 erase", ">sector2 erase"},
        {"progressSector init x", "Usage: { progressSector init <res>"},
        {"window window_settings {", "window: no JSON"},
        {"list ^home::Fish$", "Fish: id="},
        {"list Incubator (", "list: no regular expression: ("},
        {"spawn cat 0", "Usage: spawn typeId [subIndex] num"},
        {"cheat dogs", "Usage: cheat typeId [num]"},
        {"act choice=Collect", "Usage: act id= "},
        {"act id=r12", "know no raid"},
        {"act id=r0", "failed to parse item id"},
        {"raid", "Usage: raid bot|self"},
        {"steal r1 r2", "no active raid found"},
        {"play", "Usage: play attackStart|"},
        {"results one two", "Usage: results [windowId]"},
        {"mock", "Usage: mock "},
        {"socialRequest many", "Usage: socialRequest recipientsNum [type]"},
        {"share cup {", "share: no JSON"},
    };
    for (const auto& [line, answer] : answers) {
        command(line);
        // The answer is read with no frame in between, so it must be logged while the command
        // runs.
        EXPECT_NE(lastLine().find(answer), std::string::npos) << line << " gave " << lastLine();
    }
}

TEST_F(Developing, CheatsAndActionsGoToTheServerAsTyped) {
    startAtConsole();
    // Each message overwrites the one before, so this holds the latest. It is declared before the
    // listener that writes to it and so outlives it.
    std::string sent;
    const Subscription listener = EventsQueue::instance().subscribe<EvSendNetworkMessage>(
        [&](EvSendNetworkMessage& event) { sent = event.message->ShortDebugString(); });
    // The text of a message shows negative numbers as unsigned ones of 32 bits, so -5 reads
    // 4294967291 and -82 reads 4294967214. An amount that isn't typed is left out of the cheat,
    // while an action names its unset arguments as 0.
    const std::pair<const char*, std::string> messages[]{
        {"spawn cat 3", "type_id: 5 num: 3"},
        {"spawn cat 2 3", concat("type_id: ", static_cast<std::uint32_t>(-82), " num: 3")},
        {"spawn fish -5", concat("type_id: 3 num: ", static_cast<std::uint32_t>(-5))},
        {"cheat fish", "type_id: 3"},
        {"cheat fish -5", concat("type_id: 3 num: ", static_cast<std::uint32_t>(-5))},
        {"timefactor 10", concat("id: ", player().id, " factor: 10")},
        {"act id=7 choice=Collect arg2=4",
         concat("who: ", player().id, " item: 7 receiver: 0 choice: 2 arg1: 0 arg2: 4 debug_value: 0")},
    };
    for (const auto& [line, message] : messages) {
        command(line);
        EXPECT_EQ(sent, message);
    }
}

TEST_F(Developing, FriendsAreListedAskedAndTold) {
    startAtConsole();
    command("socialRecipients");
    see(containing("Nell Sparrow"));
    command("socialRequest 2");
    see(containing("2 friends"));
    tap("Send");
    // The request goes over the web and not to the game server, so it is looked for among the
    // recorded web calls.
    waitUntil("the request", [this] { return !sandbox().web.callsOf("invitationCompleteRequest").empty(); });
    // The JSON fills the placeholder of the text, and 38 becomes "38th".
    command(R"(share cup {"{place}":38})");
    see(containing("We came 38th "));
}

TEST_F(Developing, TheLogThatIsSentHoldsNoPasswordAndNoToken) {
    startAtConsole();
    command("token");
    const std::string token = application().environment().connectionParamsOrNull()->loginToken;
    // The command copies the token to the clipboard, which shows that it really ran before the log
    // is searched for the token.
    EXPECT_EQ(Window::clipboard(), token);
    press({.keyCode = Key::ENTER});
    // Four lines carry the same password, two of them after a single letter, so hiding it only
    // after the full command names wouldn't do.
    for (const char* line : {"login tom whiskers", "register tom whiskers", "r whiskers", "Q whiskers", "sendlog"})
        command(line);

    waitUntil("the log", [this] { return !sandbox().web.callsOf("utilSendBackendUserReport").empty(); });
    const std::string log = sandbox().web.callsOf("utilSendBackendUserReport").back()["details"].text();
    // The log must hold the command without its password. Without this check an empty log would
    // pass the next two.
    EXPECT_NE(log.find(">register "), std::string::npos);
    EXPECT_EQ(log.find("whiskers"), std::string::npos);
    EXPECT_EQ(log.find(token), std::string::npos);
}

TEST_F(Developing, ARaidIsPlayedByCommands) {
    // The outcome of the attacks is fixed before the game starts, so the gains checked below don't
    // depend on chance.
    arrange([](rules::Turn& turn) { turn.player.luck = rules::Luck::WINS; });
    startAtConsole();
    // Looks the id up at the server each time. It may only be called during a raid, because it
    // reads the raid without asking whether there is one.
    const auto first = [&](rules::Type type) { return ItemId::prettify(player().raid->place.the(type).id); };
    const auto shows = [&](std::string_view stat) { return world().statsList().getLocalValue(stat); };
    // Plays a command that moves the raid field. The field must be busy after two frames, which
    // proves that the command started something, and the next one waits until it is idle again.
    const auto attempt = [&](const std::string& line) {
        command(line);
        frames(2);
        EXPECT_FALSE(world().view().raidField().isIdle()) << line;
        waitUntil("the end of " + line, [&] { return world().view().raidField().isIdle(); });
    };
    command("raid bot");
    waitUntil("the raid", [&] { return world().currentScreen() == "raid"; });
    // The box stands where the thief belongs, so the command is refused by the type of the item.
    command(concat("kill ", first(rules::HOST_CAT), " ", first(rules::FISH_BOX)));
    EXPECT_NE(lastLine().find("thief should be raid.VisitorCat"), std::string::npos);
    command("play attackStart");
    attempt("play attackFail");
    attempt(concat("steal ", first(rules::FISH_BOX), " ", first(rules::VISITOR_CAT)));
    attempt(concat("kill ", first(rules::HOST_CAT), " ", first(rules::VISITOR_CAT)));
    // A fresh home has 30 souls, so more than that must come from the raid. The client's own count
    // then has to agree with the server's.
    EXPECT_GT(player().held("souls"), 30);
    EXPECT_EQ(shows("home/souls/amount"), player().held("souls"));
    EXPECT_EQ(shows("home/fish"), player().held("fish"));

    command("keyanim");
    command("room 1");
    pass(3s);
    command("home");
    see(window("window_raid_result"));
    EXPECT_EQ(world().missionResult().currentOrNull()->cats().size(), 3);

    expectComplaint("style not found"); // the made-up result has goods that the sample game lacks
    command("results window_settings");
    see(window("window_settings"));
    // The earlier result of the real raid had 3 cats, so 4 show that the made-up one has replaced
    // it.
    EXPECT_EQ(world().missionResult().currentOrNull()->cats().size(), 4);
    command("mock journal");
    frames(2);
    EXPECT_EQ(world().journal().entries().size(), 7);
}

TEST_F(Developing, TheOwnHomeIsRaidedAndOutcomesAreMadeUp) {
    allowComplaint("style not found"); // the made-up result has goods that the sample game lacks
    startAtConsole();
    for (const char* line : {"cheat journalEntry", "cheat boss 3", "results"})
        command(line);
    toggleConsole();
    // The sum is part of the made-up result and shows that its window is open.
    see("+928374");
    step("results");
    tap("After him!");
    seeNo(window("window_boss_victory"));
    EXPECT_EQ(world().journal().entries().size(), 1);
    EXPECT_EQ(world().boss().level(), 3);

    toggleConsole();
    command("raid self");
    waitUntil("the raid", [&] { return world().currentScreen() == "raid"; });
    command("play attackStart");
    command("play attackSuccess");
    // The server has already booked the souls, while the client only counts them as the attack is
    // played. Just after the command it therefore shows fewer, and both agree once the field is
    // idle.
    EXPECT_LT(world().statsList().getLocalValue("home/souls/amount"), player().held("souls"));
    waitUntil("the end of the attacks", [&] { return world().view().raidField().isIdle(); });
    EXPECT_EQ(world().statsList().getLocalValue("home/souls/amount"), player().held("souls"));
}

TEST_F(Developing, TheMergeMockMakesTheSecondCatTheFirst) {
    startAtConsole();
    command("mock merge");
    toggleConsole();
    tap(widget(HomeItemType::debug_cat, 3));
    tap("Merge");
    MergeInfo& merge = world().homeGlobals().merge();
    // The pointer is kept to compare identity: after the mock, the first cat must be the very
    // object that was the second.
    const HomeCat* second = merge.secondCatOrNull();
    ASSERT_NE(second, nullptr);
    toggleConsole();
    command("mock merge");
    EXPECT_EQ(merge.firstCatOrNull(), second);
}

TEST_F(Developing, TheGameOutlastsTheTroubleThatIsAskedForUntilItIsACrash) {
    expectComplaint("Source is loaded again");
    expectComplaint(R"("message": "crash")");
    startAtConsole();
    // The lines follow each other without a pause, so the game has to get over a lost context and
    // a new connection together. The coins come last, and their number on the screen shows that
    // the server is heard again.
    for (const char* line : {"windowTest window_settings 5", "loseContext", "reconnect", "cheat coins 777"})
        command(line);
    see("777");
    seeNo(window("window_settings"));
    // The crash comes last because the game ends with the window that follows.
    command("crash");
    see("Close the game");
}

} // namespace quintfell
