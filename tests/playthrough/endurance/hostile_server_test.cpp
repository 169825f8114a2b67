/*
 * Plays session after session against a server whose messages are altered on their way to the
 * client, until enough messages have passed or a check fails. Each session restarts the game,
 * refills the home at the server, logs in, follows an errand of taps and then taps at random. The
 * liar, the choice of errands and the state of the home draw on the same luck, so a change in the
 * order or number of rolls changes the whole run of a seed. The watchdog is fed after every frame
 * and notes what was done, for the report of a failure.
 */
#include "core/console/console_events.h"
#include "display/root/root.h"
#include "platform/loop/device_loop.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/endurance/endurance.h"
#include "tests/playthrough/endurance/liar.h"
#include "tests/playthrough/endurance/watchdog.h"
#include "ui/window/ui_window.h"
#include "world/field/field_widget.h"
#include "world/world.h"

#include <google/protobuf/stubs/logging.h>

namespace quintfell {

// Plays the real game while a liar changes the server's messages. The client may show nonsense or its error screen, and
// may log any errors. It must not crash, throw, hang or use up the memory. A step is a message that reaches the client.
class EnduranceOfLies : public Endurance {
protected:
    using Errand = std::vector<Target>;

    // Starts the game once before the watchdog begins, because the first start also loads the packs and the fonts.
    EnduranceOfLies() {
        allowComplaint("");
        startGrown();
        root().frame();
        m_watchdog.emplace(concat("QUINTFELL_SEED=", seed(), ", after:"));
        // From here on the sandbox holds a pointer to the liar, so the destructor has to take it
        // back. The watchdog must exist by now, because the liar notes its lies there.
        sandbox().goBetween = std::bind_front(&Liar::passOn, &m_liar);
    }

    ~EnduranceOfLies() override {
        // Cut off first, so that no message of the quitting game reaches the liar.
        sandbox().goBetween = nullptr;
        quit();
    }

    // Plays from one start of the game to the next. The liar is only active during some log-ins, and from a random
    // point of an errand on. If it never stopped, the player wouldn't get far.
    void playSession() {
        m_watchdog->note("a new start");
        beHonest();
        quit();
        // Weighed between two games, when the last one has been quit and the next not yet
        // launched.
        m_watchdog->weighAnew();
        prepareSession();
        if (m_luck.oneIn(4))
            m_liar.honesty = 4;
        launch();
        waitForLogIn();
        beHonest();
        clearTheWay();
        const Errand& errand = m_luck.oneIn(4) ? m_longRaid : m_luck.pick(m_errands);
        // The roll goes from 0 to the length of the errand. With three targets, 0 lies from the
        // first one on, and 3 keeps the whole errand honest.
        runErrand(errand, m_luck.roll(errand.size() + 1));
        idleAbout();
        // Exceptions that were caught and logged would otherwise pass unnoticed. The failure also
        // ends the loop of the test.
        ASSERT_FALSE(wasLogged("[Uncaught")) << m_watchdog->lastWords();
    }

    // The callback uses the watchdog, which is declared later and still empty here. This works
    // because it is only called once messages pass through the liar.
    Liar m_liar{m_luck, [this](std::string lie) { m_watchdog->note(std::move(lie)); }};
    std::optional<Watchdog> m_watchdog;
    std::set<std::string> m_windowsSeen;

private:
    // The order matters: world() is only asked once it is known that there is a world.
    bool isInGame() { return !exitCode() && World::current() && world().currentScreen() != "none"; }

    void beHonest() {
        m_liar.honesty = Liar::HONEST;
        m_chatter = 0;
    }

    void beginToLie(const std::vector<int>& chatter) {
        // Gives an honesty from 1 to 3, while a log-in with lies has 4.
        m_liar.honesty = 1 + m_luck.roll(3);
        m_chatter = m_luck.pick(chatter);
    }

    void prepareSession() {
        sandbox().game.surprises.clear();
        for (const rules::Surprise surprise : rules::ALL_SURPRISES)
            if (m_luck.oneIn(10))
                sandbox().game.surprises.insert(surprise);
        // The home lives on at the server between sessions, so what the last errands spent or hurt
        // is set right here. Otherwise later sessions would run out of goods and fit cats.
        sandbox().arrange([this](rules::Turn& turn) {
            for (const char* goods : {"fish", "coins", "souls", "stars", "yarn", "button", "ribbon", "thimble"})
                turn.set(goods, 900);
            turn.set("energy", 10);
            turn.points += m_luck.roll(60);
            turn.home.the(HomeItemType::debug_boss).timer.reset();
            for (rules::Item* cat : turn.home.all(HomeItemType::debug_cat))
                rules::setHealth(turn, *cat, m_luck.oneIn(6) ? HomeCatState::Injured : HomeCatState::Normal);
            prepareLessons(turn.home);
        });
    }

    void prepareLessons(rules::Location& home) {
        constexpr HomeItemType INTRO = HomeItemType::debug_bootstrap;
        constexpr HomeItemType HINT = HomeItemType::debug_hintHealingAndRevenge;
        // Lessons of the last session are removed first, so that they can't pile up. Few sessions
        // get a new one, as a lesson may stand in the way of the errands.
        for (const HomeItemType lesson : {INTRO, HINT})
            for (rules::Item* item : home.all(lesson))
                home.remove(*item);
        if (m_luck.oneIn(20))
            home.add(INTRO).bit = true;
        if (m_luck.oneIn(12))
            home.add(HINT).state = 1 + m_luck.roll(6);
    }

    void wait(int count) {
        for (int frame = 0; frame < count; ++frame) {
            // Spreads the chatter over the frames by chance. With 5, the sum is 5 to 14 and gives
            // one message in half of the rolls, with 30 it gives three in every frame, and with 0
            // none.
            for (int lies = (m_chatter + m_luck.roll(10)) / 10; lies > 0 && isInGame(); --lies)
                m_liar.improvise();
            frames();
            m_watchdog->feed();
        }
    }

    // Waits for the log-in. Its web requests take real time, so they are served between the frames and without any
    // random choice. Otherwise the same seed wouldn't repeat the same run.
    void waitForLogIn() {
        // Gives up after 90 frames without a failure, since a lie may well have spoilt the log-in.
        // The steps that follow do nothing when there is no game.
        for (int frame = 0; frame < 90 && !isInGame(); ++frame) {
            do
                DeviceLoop::instance().run(5ms);
            while (sandbox().catchUp());
            frames();
            m_watchdog->feed();
        }
    }

    void draw() {
        if (isInGame())
            root().frame();
        m_watchdog->feed();
    }

    void clearTheWay() {
        wait(10);
        // Random taps are to close whatever covers the home, until "Map" can be tapped. After four
        // of them the errand is tried anyway.
        for (int tries = 0; tries < 4 && isInGame() && !sight().placeToTap("Map"); ++tries)
            tapIfThere(anyButton(), 1);
    }

    void runErrand(const Errand& errand, int honestTaps) {
        for (const Target& target : errand) {
            if (honestTaps-- == 0)
                beginToLie({0, 0, 1}); // with few unasked messages, so that the errand gets somewhere
            // One missing target ends the errand, because the later ones build on it. Each gets 15
            // tries of 8 frames.
            if (!tapIfThere(target, 15))
                break;
        }
    }

    // Taps random buttons while things happen at the server.
    void idleAbout() {
        // Lies begin here at the latest, so even a session with an honest errand meets some.
        beginToLie({1, 5, 20, 30});
        wait(30);
        if (m_luck.oneIn(2))
            draw();
        for (int taps = m_luck.roll(8); taps > 0 && isInGame(); --taps) {
            stirServer();
            tapIfThere(anyButton(), 1);
        }
    }

    bool tapIfThere(const Target& target, int tries) {
        for (; tries > 0 && isInGame(); --tries) {
            wait(8);
            // The sight is taken anew after the frames, as nodes of an earlier one may be gone by
            // then.
            const Sight now = sight();
            for (const UIWindow* each : now.windows())
                m_windowsSeen.insert(each->id());
            if (const std::optional<Point> place = now.placeToTap(target)) {
                m_watchdog->note("a tap on " + target.name);
                tapAt(*place);
                return true;
            }
        }
        return false;
    }

    void stirServer() {
        // An entry that stands twice is picked twice as often.
        static const char* const CHEATS[]{"cheat cat 0",
                                          "cheat cat 0",
                                          "cheat cat 1",
                                          "spawn cat 1",
                                          "cheat incubator 0",
                                          "cheat toolFactory 0",
                                          "cheat questLine 0",
                                          "cheat journalEntry 0",
                                          "cheat boss 1",
                                          "cheat boss 9",
                                          "cheat luckyBox 2",
                                          "cheat dailyBonus 0",
                                          "cheat playerLevel 2",
                                          "cheat playerLevel 6",
                                          "cheat energy 9",
                                          "spawn fish 7",
                                          "spawn stars 3",
                                          "spawn souls 3",
                                          "cheat giftController 0",
                                          "spawn facebookLinkBonus 1",
                                          "cheat tournamentController 40",
                                          "cheat tournamentController 900",
                                          "cheat tournamentCup 0"};
        for (int cheats = m_luck.roll(4); cheats > 0; --cheats)
            EvConsoleCommand::post(m_luck.pick(CHEATS));
        // Checked after the cheats. About one call in 25 ends the raid under the player's hands,
        // and the others send its state again unasked.
        if (player().raid)
            sandbox().arrange([this](rules::Turn& turn) {
                m_luck.oneIn(25) ? rules::closeRaid(turn, RaidCloseReason::Timeout) : rules::tellRaid(turn);
            });
    }

    Target anyWidget() {
        return {"any widget", [this](const Sight& sight) {
                    Target::Nodes nodes;
                    // Each widget goes to any of the places so far, front and end included, which
                    // gives a random order without a second pass.
                    for (IFieldWidget* each : sight.widgets())
                        nodes.insert(nodes.begin() + m_luck.roll(nodes.size() + 1), &each->clickArea());
                    return nodes;
                }};
    }

    static Target anyOf(const std::vector<std::string>& texts) {
        // The texts are copied into the target, because the errands keep it long after the
        // argument is gone.
        return {texts.front() + " or the like", [texts](const Sight& sight) {
                    return sight.nodesThat(
                        [&](const DisplayNode& node) { return std::ranges::count(texts, Sight::textOf(node)) > 0; });
                }};
    }

    int m_chatter = 0; // messages that the liar makes up in ten frames
    // Must stay above the errands, whose initializers copy it.
    const Target m_attempt = anyOf({"Steal", "Attack"});
    const std::vector<Errand> m_errands{
        {anyWidget(), anyButton(), anyButton()},
        {widget(HomeItemType::debug_cat), anyOf({"Skills", "Train"}), anyButton()},
        {widget(HomeItemType::debug_cat, 1), "Merge", "Merge"},
        {widget(HomeItemType::debug_incubator), anyOf({"Hatch", "Welcome", "Finish now"}), "Hatch"},
        {widget(HomeItemType::debug_incubator), "Upgrade", "Upgrade"},
        {widget(HomeItemType::debug_toolFactory), "Make a tool", anyButton()},
        {"Quest", "Collect"},
        {"Collections", anyButton()},
        {"Shop", containing("$"), "Buy"},
        {"Friends", anyButton()},
        {"Tournament", anyButton()},
        {"Tournament", "Collect"},
        {picture("ui_icon_lucky_box"), containing("pen"), anyButton()},
        {"Map", "Challenge", "Attack!", anyOf({"After him!", "To the map"}), "Home"},
        {"Map", picture("map_cottage"), anyWidget(), m_attempt, anyWidget(), m_attempt, "Leave", "End the raid",
         "Continue"},
        {"Journal", "Revenge", "Leave", "End the raid", "Continue"},
    };
    // Has its own chance of one in four instead of a place in the list, where such a long way
    // would seldom be taken.
    const Errand m_longRaid{"Map",       picture("map_cottage"),
                            anyWidget(), m_attempt,
                            anyWidget(), m_attempt,
                            anyWidget(), m_attempt,
                            "Next room", anyWidget(),
                            m_attempt};
    // Keeps the protobuf library from logging each broken message for as long as the test object
    // lives.
    const google::protobuf::LogSilencer m_silenceAboutBrokenTexts;
};

TEST_F(EnduranceOfLies, TheClientOutlivesAHostileServer) {
    // The number is only checked between sessions, so a run ends somewhat above it.
    while (m_liar.messages() < steps(1000) && !HasFailure())
        playSession();
    // The seed is printed because it is what repeats the run.
    std::cout << "Seed " << seed() << ": " << m_liar.messages() << " messages, " << m_liar.lies() << " lies, "
              << m_windowsSeen.size() << " kinds of window; " << m_watchdog->records() << std::endl;
}

} // namespace quintfell
