#include "core/console/console_events.h"
#include "core/observable/int_lock.h"
#include "display/root/root.h"
#include "platform/gpu/gpu_device.h"
#include "platform/loop/device_loop.h"
#include "platform/window/synthetic_input.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/endurance/endurance.h"
#include "tests/playthrough/endurance/watchdog.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/world.h"

#include <map>
#include <set>

namespace quintfell {

// A player who does anything at any moment, while anything happens to the device and the connection. The game must not
// crash or log errors. Now and then the player behaves sensibly for a while, and must find the game in order. A step is
// one of the WHIMS.
class EnduranceOfWhims : public Endurance {
protected:
    EnduranceOfWhims() {
        allowComplaint("[Connection]");
        allowComplaint("[RemapManager][proceedRemapping] already");  // remapping works once after a log-in
        allowComplaint("[MockedLocation] unexpected action target"); // the intro refuses "Next room" the second time
        // An action runs one frame after its tap. If the wait, the injury, the selection or the room has ended by then,
        // the action logs a warning and does nothing.
        for (const char* late :
             {"[BoostProcess] no process found", "[MedicineAction] tool not found",
              "[HomeCatAction] no cat found for action", "[TheftAction] something is missing: target",
              "[AttackAction] something is missing: victim"})
            allowComplaint(late);
        sandbox().game.surprises = rules::ALL_SURPRISES;
    }

    ~EnduranceOfWhims() override {
        restoreContext();
        if (HasFailure() && m_watchdog)
            std::cout << m_watchdog->lastWords() << std::endl;
    }

    // Plays half of the steps, because two tests share them.
    void play() {
        launch();
        settledFrames(90);
        root().frame();
        m_watchdog.emplace(concat("QUINTFELL_SEED=", seed(), ", after:"));
        const int last = steps(600) / 2;
        while (m_step < last && !HasFailure()) {
            followWhim();
            if (m_step == last || m_luck.oneIn(400))
                comeToSenses();
        }
        std::cout << "Seed " << seed() << ": " << m_step << " steps, " << m_taps.size() << " different buttons; "
                  << m_watchdog->records() << "\nSeen:";
        for (const std::string& place : m_seen)
            std::cout << " " << place;
        std::cout << std::endl;
    }

private:
    using Self = EnduranceOfWhims;

    struct Whim {
        int weight;
        const char* name;
        void (Self::*follow)();
    };

    struct Button {
        std::string name; // its window and its text
        Point pixels;
    };

    static const Whim WHIMS[];

    void followWhim();

    void note(const std::string& what) { m_watchdog->note(concat(m_step, ": ", what)); }

    // Plays frames. The log-on's web requests take real time, so they are served between the frames. Otherwise the same
    // seed wouldn't repeat the same run.
    void settledFrames(int count) {
        for (; count > 0; --count) {
            for (bool isBusy = !World::current(); isBusy; isBusy = sandbox().catchUp())
                DeviceLoop::instance().run(5ms);
            frames();
        }
    }

    void wait(int count) {
        settledFrames(count);
        m_watchdog->feed();
        if (exitCode()) {
            note("the game has ended, and is started again");
            launch();
        }
        if (World::current())
            m_seen.emplace(world().currentScreen());
    }

    // What the player sees

    // Returns the buttons that a tap would reach now. The button that ends the game is nearly always left out.
    std::vector<Button> buttons() {
        const Sight now = sight();
        std::map<const DisplayNode*, std::string> windows;
        for (UIWindow* each : now.windows())
            windows[&each->rootNode()] = each->id();
        std::vector<Button> found;
        for (const DisplayNode* node : anyButton().find(now)) {
            const std::optional<Point> place = placeOn(*node);
            if (!place)
                continue;
            const DisplayNode* top = node;
            while (top && !windows.contains(top))
                top = top->parent();
            found.push_back({concat(windows[top], " \"", captionOf(*node), "\""), *place * root().getScale()});
            m_seen.insert(windows[top]);
        }
        if (!m_luck.oneIn(50) || m_isSensible)
            std::erase_if(found, [](auto& each) { return each.name == "window_message_exit_confirmation \"Leave\""; });
        return found;
    }

    std::optional<Point> placeOn(const DisplayNode& node) {
        const Rectangle box = node.getBounds();
        for (const Point share : {Point{0.5, 0.5}, Point{m_luck.roll(100) / 100.0, m_luck.roll(100) / 100.0}}) {
            const Point place = node.localToGlobal({box.x + box.width * share.x, box.y + box.height * share.y});
            const Rectangle stage{0, 0, root().stageSize().width, root().stageSize().height};
            if (stage.contains(place) && node.contains(root().hoveredObject(place)))
                return place;
        }
        return std::nullopt;
    }

    static std::string captionOf(const DisplayNode& node) {
        std::string text = Sight::textOf(node);
        for (const DisplayNode* child : node.children())
            if (text.empty() && child->visible())
                text = captionOf(*child);
        return text;
    }

    Point anywhere() {
        const Size size = Window::instance().size();
        return {size.width * m_luck.roll(1000) / 1000, size.height * m_luck.roll(1000) / 1000};
    }

    // Returns the place of a random button. Of two buttons, this chooses the one that was tapped less often, which
    // leads into the far corners of the game.
    Point aim() {
        const std::vector<Button> all = buttons();
        if (all.empty())
            return anywhere();
        const Button& one = m_luck.pick(all);
        const Button& other = m_luck.pick(all);
        const Button& chosen = m_taps[other.name] < m_taps[one.name] ? other : one;
        ++m_taps[chosen.name];
        note(concat("  at ", chosen.name, " ", std::round(chosen.pixels.x), ",", std::round(chosen.pixels.y)));
        return chosen.pixels;
    }

    // What the player does

    void click(Point pixels, int framesHeld) {
        letGo();
        SyntheticInput::press(pixels);
        frames(framesHeld);
        SyntheticInput::release(pixels);
        SyntheticInput::leave();
    }

    void tapButton() { click(aim(), m_luck.roll(2)); }
    void tapAnywhere() { click(anywhere(), m_luck.roll(2)); }

    void tapTwice() {
        const Point first = aim();
        const Point second = m_luck.oneIn(2) ? first : aim();
        click(first, 0);
        click(second, 0);
    }

    void tapWithTwoFingers() {
        const Point places[]{aim(), aim()};
        for (const int finger : {0, 1})
            SyntheticInput::putFinger(finger, places[finger]);
        frames(m_luck.roll(3));
        for (const int finger : {0, 1})
            SyntheticInput::liftFinger(finger, places[finger]);
    }

    // Presses a button without releasing it. Other things can then happen while the finger is down.
    void hold() {
        letGo();
        m_held = aim();
        SyntheticInput::press(*m_held);
    }

    void letGo() {
        if (const std::optional<Point> place = std::exchange(m_held, std::nullopt))
            SyntheticInput::release(*place);
    }

    void fling() {
        hold();
        const Point way = (anywhere() - *m_held) * 0.25;
        for (int moves = 1 + m_luck.roll(4); moves > 0; --moves) {
            frames();
            m_held = *m_held + way;
            SyntheticInput::drag(*m_held);
        }
        if (!m_luck.oneIn(4))
            letGo();
    }

    void pressBack() {
        for (const bool down : {true, false})
            SyntheticInput::key({.down = down, .keyCode = Key::BACK});
    }

    // Taps a button that leads on. With random taps alone, a raid or a purchase would hardly ever be completed.
    void pressOn() {
        static const std::vector<Target> ONWARD{"Try again", "Steal",   "Attack",        "Next room", "Attack!",
                                                "Challenge", "Collect", "Welcome",       "Upgrade",   "Merge",
                                                "Buy",       "Next",    "Open for free", "Take it"};
        if (!tapOneOf(ONWARD))
            tapButton();
    }

    bool tapOneOf(const std::vector<Target>& targets) {
        const Sight now = sight();
        for (const Target& target : targets)
            if (const std::optional<Point> place = now.placeToTap(target)) {
                note("  at " + target.name);
                click(*place * root().getScale(), 1);
                return true;
            }
        return false;
    }

    // What happens to the device and the connection

    void resize() {
        static constexpr Size SIZES[]{{960, 640}, {1600, 720}, {1024, 768}, {480, 800}, {333, 217}};
        if (m_luck.oneIn(5)) {
            SyntheticInput::resize({30, 20});
            wait(3);
        }
        SyntheticInput::resize(m_luck.pick(SIZES));
    }

    void minimise() {
        leaveApp();
        if (m_luck.oneIn(4))
            cutLine();
        pass(m_luck.oneIn(20) ? 5min : 1s * m_luck.roll(30));
        returnToApp();
    }

    void loseContext() {
        allowComplaint("Source is loaded again");
        GpuDevice::instance().loseContext();
        tapButton();
        wait(m_luck.roll(20));
        restoreContext();
        draw();
    }

    static void restoreContext() { GpuDevice::instance().restoreContext(); }
    void draw() { root().frame(); }
    void cutLine() { sandbox().host.server.cutLines(); }

    // Refuses connections until the game has given up. If the line was only cut, the game would reconnect unnoticed.
    void loseServer() {
        if (!World::current())
            return;
        sandbox().host.server.refuses = true;
        cutLine();
        tapButton();
        waitUntil("the end of the session", [this] { return !World::current() || exitCode(); });
        wait(m_luck.roll(10));
        sandbox().host.server.refuses = false;
    }

    // What time and the server bring

    void idle() { wait(45); }
    void doze() { pass(1s * (5 + m_luck.roll(150))); }

    void changeFortune() {
        static constexpr const char* GOODS[]{"fish", "coins",  "souls",  "stars",   "energy", "tonic",
                                             "yarn", "button", "ribbon", "thimble", "net",    "smelling_salts"};
        const bool isLucky = !m_luck.oneIn(4);
        sandbox().arrange([this, isLucky](rules::Turn& turn) {
            for (const std::string goods : GOODS)
                if (m_luck.oneIn(2))
                    turn.set(goods, !isLucky ? 0 : goods == "fish" || goods == "coins" ? 2000 : 10);
        });
    }

    void haveNews() {
        static constexpr const char* CHEATS[]{"cheat cat 0",        "cheat cat 0",          "cheat cat 1",
                                              "cheat cat 2",        "spawn cat 1",          "cheat incubator 0",
                                              "cheat questLine 0",  "cheat journalEntry 0", "cheat luckyBox 2",
                                              "cheat dailyBonus 0", "cheat playerLevel 6",  "cheat toolFactory 0"};
        if (!isOn("home") || player().isBeingTaught())
            return;
        const char* cheat = m_luck.pick(CHEATS);
        note(concat("  ", cheat));
        EvConsoleCommand::post(cheat);
    }

    // Checks that the player is never stuck

    bool isOn(std::string_view screen) {
        return World::current() && world().currentScreen() == screen && world().screenTransitionLock().isFree();
    }

    void comeToSenses() {
        note("comes to their senses");
        m_isSensible = true;
        m_watchdog->weighAnew();
        letGo();
        wait(10);
        pursue("the way home", {"Try again", "Stay", "Next", "End the raid", "Continue", "Home"}, [this] {
            return isOn("home") && !UIDispatcher::instance()->anyWindowOpened() && sight().placeToTap("Map");
        });
        checkCounters();
        arrange([](rules::Turn& turn) {
            turn.set("energy", 10);
            for (rules::Item* cat : turn.home.all(rules::Type::debug_cat))
                rules::setHealth(turn, *cat, HomeCatState::Normal);
        });
        pursue("a raid", {"Stay", "Next", picture("map_cottage"), "Map"},
               [this] { return isOn("raid") && player().raid; });
        m_isSensible = false;
    }

    // Plays with taps and the back key alone until the goal is reached. Most taps are on the signposts that are there.
    void pursue(const std::string& goal, const std::vector<Target>& signposts, const std::function<bool()>& isThere) {
        for (int tries = 0; tries < 1000 && !isThere() && !HasFailure(); ++tries) {
            if (m_luck.oneIn(8) || !tapOneOf(signposts))
                m_luck.oneIn(4) ? pressBack() : m_luck.oneIn(8) ? tapAnywhere() : tapButton();
            wait(15);
        }
        if (!HasFailure())
            waitUntil(goal, isThere);
    }

    void checkCounters() {
        const auto areRight = [this] {
            std::string shown = " ";
            const Sight now = sight();
            for (const DisplayNode* label : containing("").in("window_hud_home").find(now))
                if (const std::string text = Sight::textOf(*label); text.find_first_of("0123456789") == 0)
                    shown += text.substr(0, text.find('/')) + " ";
            return shown.find(countersOfServer() + " ") != shown.npos;
        };
        if (!HasFailure())
            waitUntil("the counters" + countersOfServer(), areRight);
    }

    std::string countersOfServer() {
        std::string counters;
        for (const char* goods : {"fish", "coins", "stars", "souls", "energy"})
            counters += concat(" ", player().held(goods));
        return counters;
    }

    int m_step = 0;
    bool m_isSensible = false;
    std::optional<Point> m_held;
    std::map<std::string, int> m_taps;
    std::set<std::string> m_seen; // screens and windows
    std::optional<Watchdog> m_watchdog;
};

// The weights add up to 1,000.
const EnduranceOfWhims::Whim EnduranceOfWhims::WHIMS[]{
    {482, "a tap", &Self::tapButton},
    {130, "a tap that leads on", &Self::pressOn},
    {60, "a tap anywhere", &Self::tapAnywhere},
    {90, "two taps in one frame", &Self::tapTwice},
    {25, "two fingers", &Self::tapWithTwoFingers},
    {25, "a finger that stays", &Self::hold},
    {10, "the finger goes", &Self::letGo},
    {40, "a drag", &Self::fling},
    {55, "the back key", &Self::pressBack},
    {10, "another size", &Self::resize},
    {5, "minimised", &Self::minimise},
    {1, "the GPU context is lost", &Self::loseContext},
    {2, "a frame is drawn", &Self::draw},
    {3, "the line is cut", &Self::cutLine},
    {2, "the server lets nobody in", &Self::loseServer},
    {25, "a short wait", &Self::idle},
    {5, "a long wait", &Self::doze},
    {15, "other goods", &Self::changeFortune},
    {15, "news", &Self::haveNews},
};

void EnduranceOfWhims::followWhim() {
    static constexpr int PAUSES[]{0, 1, 1, 2, 3, 5, 8, 13};
    const Whim* whim = WHIMS;
    for (int lot = m_luck.roll(1000); lot >= whim->weight; ++whim)
        lot -= whim->weight;
    if (m_step % 10 == 0 && m_step / 10 < std::ssize(WHIMS)) // so that a run of the usual length has each whim
        whim = &WHIMS[m_step / 10];
    const int pause = m_luck.pick(PAUSES);
    ++m_step;
    note(concat(whim->name, ", then ", pause, " frames"));
    (this->*whim->follow)();
    wait(pause);
}

TEST_F(EnduranceOfWhims, ANewPlayerIsNeverStuck) {
    play();
}

TEST_F(EnduranceOfWhims, AGrownPlayerIsNeverStuck) {
    sandbox().game.surprises.erase(rules::Surprise::INTRO);
    sandbox().game.surprises.erase(rules::Surprise::HINTS);
    sandbox().game.newcomersAreGrown = true;
    play();
}

} // namespace quintfell
