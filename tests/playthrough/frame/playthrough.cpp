/*
 * Plays the real client against a sandbox server in one process, on a clock that the test moves.
 * What the player does becomes synthetic input, and frames() then lets the game react: each frame
 * advances the clock, turns the loop once and waits for the worker and the sandbox. Stories look
 * at the result through Sight, and waitUntil() repeats frames until a condition holds or patience
 * runs out. The Theatre owns all of this, and a story has to launch a client before it can look or
 * tap. A failed wait ends the story with an exception from fail().
 */
#include "tests/playthrough/frame/playthrough.h"

#include "app/application.h"
#include "app/client.h"
#include "core/observable/int_lock.h"
#include "core/reports/report_handlers.h"
#include "platform/loop/device_loop.h"
#include "platform/loop/worker.h"
#include "platform/picture/png_file.h"
#include "platform/text/fonts.h"
#include "platform/window/frame_loop.h"
#include "platform/window/synthetic_input.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/frame_meter.h"
#include "tests/playthrough/frame/sight.h"
#include "tests/playthrough/frame/story_log.h"
#include "tests/support/fake_clock.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/test_sandbox.h"
#include "world/world.h"

#include <future>
#include <random>

namespace quintfell {

namespace {

constexpr std::chrono::milliseconds FRAME_TIME{33};

Size windowSize() {
    Size size{960, 640};
    // The text looks like 1024x768. A number that can't be read keeps its default, so 800 alone
    // gives 800 by 640.
    if (const char* text = std::getenv("QUINTFELL_SIZE"))
        std::sscanf(text, "%lfx%lf", &size.width, &size.height);
    return size;
}

SoundOutput& loudspeaker() {
    static const std::unique_ptr<SoundOutput> output = SoundOutput::intoMemory();
    return *output;
}

// Handles all waiting events and reports, which must not reach the next application.
void forgetWhatWaits() {
    EventsQueue::instance().processAll();
    ErrorHandler::setupErrorHandler([](const ErrorHandler::Report& error) { Logger::error(error.text); });
    WebReportLogHandler::setupHandler([](auto&) {});
    BackendUserLogHandler::setupHandler([](auto&) {});
    GameAnalyticsHandler::setupHandler([](auto&) {});
}

} // namespace

// Everything that a story needs to be played.
struct Playthrough::Theatre {
    Theatre() {
        Logger::connect(&log);
        // The generator has its default seed, so each story gets the same sequence of random
        // numbers.
        RandomUtils::replace([dice = std::mt19937()]() mutable { return std::generate_canonical<double, 32>(dice); });
        Fonts::prepare();
        Window::instance().show(windowSize());
        loop.catchWith([this](const std::exception_ptr& thrown) { client->onUncaughtError(thrown); });
        setup.clientFolder = CLIENT_FOLDER;
        // The sandbox must run before the launch is filled in, because the launch takes its
        // addresses from it.
        startSandbox();
        launch = {.environment = {CLIENT_FOLDER, CLIENT_FOLDER,
                                  ValueMap{{"WEB_CONNECT_BASE_URL", sandbox->web.connectUrl()},
                                           {"EXPANSION_URL", sandbox->web.expansionUrl()}}},
                  .dataFolder = folder.path()};
    }

    ~Theatre() {
        // Destroying the promise releases a worker that holdFiles() has left waiting. Otherwise
        // its job would still block the worker after the story.
        files.reset();
        quit();
        RandomUtils::replace(nullptr);
    }

    void startSandbox() {
        sandbox.emplace(setup);
        // The sandbox's own work is kept out of the frame times. This isn't part of the setup, so
        // each new sandbox needs it again.
        sandbox->serve = FrameMeter::leaveOut;
        // Keeps the ports for a later start. After stopSandbox() and startSandbox(), the new
        // sandbox is asked for the same ports, since the launch still holds the addresses of the
        // first.
        setup.port = sandbox->host.port();
        setup.webPort = sandbox->host.httpPort();
        LocalStorage forClients("game_server", folder.path());
        sandbox->connectionSettings().write(forClients);
    }

    // This may run without a client: launch() calls it before the first one exists, and ~Theatre()
    // after a story that has already quit.
    void quit() {
        client.reset();
        Logger::connect(&log);
        forgetWhatWaits();
        // A story may end after leaveApp(). The window is shared, so it mustn't stay minimised for
        // the next story.
        SyntheticInput::restore();
        Window::instance().poll();
    }

    // Waits for the other threads and the sandbox, without any time passing in the game. This also runs what a turn of
    // the loop has left over. The game is told of an exception, as in its own loop.
    void awaitOthers() {
        try {
            // While files are held back, the worker is stuck in the job of holdFiles(), and
            // waiting for it here would never end.
            if (!files)
                Worker::instance().catchUp();
            if (sandbox)
                sandbox->catchUp();
        } catch (...) {
            client->onUncaughtError(std::current_exception());
        }
    }

    void frame(Duration time) {
        clock.advance(time.count());
        meter.measure([this] {
            loop.turn();
            awaitOthers();
        });
        // At most 33 ms of sound are rendered, even if pass() makes a frame of a whole second.
        loudspeaker().render(static_cast<int>(SoundOutput::RENDERED_RATE * std::min(time, FRAME_TIME) / 1s));
    }

    Sight sight() { return {client.value().root(), sandbox ? &*sandbox : nullptr}; }
    Point pixels(Point place) { return place * client.value().root().getScale(); }

    void savePicture(const std::string& name) {
        const char* pictures = std::getenv("QUINTFELL_PICTURES");
        if (!pictures || !client)
            return;
        const testing::TestInfo& story = *testing::UnitTest::GetInstance()->current_test_info();
        std::string file = concat(story.test_suite_name(), ".", story.name(), ".", ++steps, "-", name, ".png");
        // The names of parameterised tests contain slashes, which would otherwise be taken for
        // folders.
        std::ranges::replace(file, ' ', '_');
        std::ranges::replace(file, '/', '_');
        std::filesystem::create_directories(pictures);
        savePng(client->root().getBlurredScreenShot(0, 1), std::filesystem::path(pictures) / file);
    }

    StoryLog log;
    FakeClock clock;
    TemporaryFolder folder;
    // The setup needs the path of the folder, so it must be declared after it.
    Sandbox::Setup setup = testSetup(folder.path() / "sandbox");
    std::optional<Sandbox> sandbox;
    Launch launch;
    std::optional<Client> client;
    FrameMeter meter;
    std::optional<std::promise<void>> files; // set while files are held back
    FrameLoop loop{[this] {
        if (client && !client->exitCode())
            meter.play(client->root());
    }};
    int steps = 0;
};

Playthrough::Playthrough() : m_theatre(std::make_unique<Theatre>()) {}

// The destructor is defined here because the Theatre is an incomplete type in the header, and
// unique_ptr can't delete such a type.
Playthrough::~Playthrough() = default;

void Playthrough::fail(const std::string& what, Here here) {
    std::string report = concat(what, "\nOn the screen:", m_theatre->client ? m_theatre->sight().describe() : "",
                                "\nThe end of the log:");
    for (const std::string& line : m_theatre->log.getLastMessages(12))
        report += "\n  " + line.substr(0, 200);
    ADD_FAILURE_AT(here.file, here.line) << report;
    m_theatre->savePicture("failure");
    // The failure has already been recorded with the caller's line. GoogleTest doesn't report this
    // type of exception again, so that it merely ends the story.
    throw testing::AssertionException({testing::TestPartResult::kFatalFailure, "", 0, ""});
}

// Starting and ending

void Playthrough::start(Here here) {
    launch();
    waitForGame(here);
}

void Playthrough::startGrown(Here here) {
    sandbox().game.newcomersAreGrown = true;
    start(here);
}

void Playthrough::launch() {
    // The former client must be gone before the next is built. The data folder stays, so a second
    // launch in a story finds what the first has stored.
    quit();
    m_theatre->client.emplace(m_theatre->launch, Window::instance(), m_theatre->log, loudspeaker());
    frames();
}

void Playthrough::waitForGame(Here here) {
    const auto isPlayable = [] {
        World* current = World::current();
        return current && current->currentScreen() != "none" && current->screenTransitionLock().isFree();
    };
    waitUntil("the game", isPlayable, here);
}

void Playthrough::quit() {
    m_theatre->quit();
}

// Time

void Playthrough::frames(int count) {
    for (int i = 0; i < count; ++i)
        m_theatre->frame(FRAME_TIME);
}

// Frames are at most a second long, so that the connection doesn't take the server for dead.
void Playthrough::pass(Duration time) {
    // A wait is split into about 150 frames, within the two bounds. 30 s become 150 frames of 200
    // ms, and 5 minutes become 300 frames of 1 s. For 1 s, the frames take 33 ms and the last one
    // takes the remaining 10 ms.
    const Duration longest = std::clamp<Duration>(time / 150, FRAME_TIME, 1s);
    for (; time > 0ms; time -= longest)
        m_theatre->frame(std::min(time, longest));
}

// In the second half of the wait, some real time passes too. The system's network needs it, because a test can't
// control its timers.
void Playthrough::waitUntil(const std::string& what, const std::function<bool()>& happened, Here here) {
    m_theatre->meter.scene = what;
    for (Duration waited = 0ms; waited < PATIENCE; waited += FRAME_TIME) {
        // The condition is checked before the first frame, so that no game time passes if it
        // already holds.
        if (happened())
            return;
        if (waited > PATIENCE / 2)
            DeviceLoop::instance().run(3ms);
        frames();
    }
    fail("Waited in vain for " + what, here);
}

// What the player sees

Sight Playthrough::sight() {
    return m_theatre->sight();
}

bool Playthrough::sees(const Target& target) {
    return m_theatre->sight().sees(target);
}

void Playthrough::see(const Target& target, Here here) {
    const auto isSeen = [&] { return sees(target); };
    waitUntil(target.name, isSeen, here);
}

// This succeeds at once if the target hasn't appeared yet. To check that something vanishes, call
// see() first.
void Playthrough::seeNo(const Target& target, Here here) {
    const auto isGone = [&] { return !sees(target); };
    waitUntil("the end of " + target.name, isGone, here);
}

void Playthrough::step(const std::string& name, Duration rest) {
    pass(rest);
    m_theatre->savePicture(name);
}

// What the player does

// Waits until the target is at rest, as a player would. If it never rests, a second within reach is enough.
Point Playthrough::placeOf(const Target& target, Here here) {
    std::optional<Point> place;
    int framesInReach = 0;
    int framesAtRest = 0;
    const auto isReady = [&] {
        // After the exchange, place is where the target is now and before is where it was one look
        // ago. Two equal pairs in a row mean three looks at the same place. A target out of reach
        // sets both counters back to 0.
        const std::optional<Point> before = std::exchange(place, m_theatre->sight().placeToTap(target));
        framesInReach = place ? framesInReach + 1 : 0;
        framesAtRest = place && place == before ? framesAtRest + 1 : 0;
        return framesAtRest >= 2 || framesInReach > 30;
    };
    waitUntil(target.name + " to come within reach", isReady, here);
    // There is a place here: without one, both counters are 0 and isReady() is false, and a wait
    // in vain throws.
    return *place;
}

void Playthrough::tap(const Target& target, Here here) {
    if (target.isOnGround && m_theatre->sight().isBeyondTheEdge(target))
        scrollTo(target, here);
    tapAt(placeOf(target, here));
}

void Playthrough::hover(const Target& target, Here here) {
    SyntheticInput::hover(m_theatre->pixels(placeOf(target, here)));
    frames();
}

void Playthrough::tapAt(Point place) {
    SyntheticInput::press(m_theatre->pixels(place));
    // The frame between press and release lets the game handle the touch before it ends.
    frames();
    SyntheticInput::release(m_theatre->pixels(place));
    SyntheticInput::leave();
    frames(2);
}

void Playthrough::drag(Point from, Point to) {
    constexpr int MOVES = 8;
    SyntheticInput::press(m_theatre->pixels(from));
    // The first eight moves cover the way and the other eight stay at its end, so that the pointer
    // rests before it is released. From 0 to 80, move 1 reaches 10, move 8 reaches 80, and moves 9
    // to 16 remain there.
    for (int move = 1; move <= 2 * MOVES; ++move) {
        frames();
        SyntheticInput::drag(m_theatre->pixels(from + (to - from) * std::min(1.0 * move / MOVES, 1.0)));
    }
    SyntheticInput::release(m_theatre->pixels(to));
    SyntheticInput::leave();
    frames(2);
}

void Playthrough::scrollTo(const Target& target, Here here) {
    // Despite its name, this also drags once when the target exists but isn't in sight. It then
    // returns false, so that the loop below looks again.
    const auto isInSight = [&] {
        const Sight sight = m_theatre->sight();
        const Target::Nodes nodes = sight.shown(target.find(sight));
        // Without any shown node there is nothing to drag towards. The answer is then false, and
        // the loop gives the target some frames to appear.
        if (nodes.empty() || sight.sees(target))
            return !nodes.empty();
        const Rectangle view = sight.listAround(*nodes.front());
        const Point middle{view.x + view.width / 2, view.y + view.height / 2};
        const Point way = middle - Sight::middleOf(*nodes.front());
        // The content follows the pointer, so the drag goes from the target towards the middle.
        // The clamp keeps its end inside the list: in a view 400 wide, a target 500 to the right
        // asks for -500 but gets -180, and later tries go on from there.
        drag(middle, middle + Point{std::clamp(way.x, -0.45 * view.width, 0.45 * view.width),
                                    std::clamp(way.y, -0.45 * view.height, 0.45 * view.height)});
        return false;
    };
    for (int tries = 0; !isInSight(); ++tries) {
        if (tries == 30)
            fail("No drag brings into sight " + target.name, here);
        frames(5);
    }
}

void Playthrough::press(Keystroke key) {
    SyntheticInput::key(key);
    // The same keystroke is sent again as its release, before a frame runs.
    key.down = false;
    SyntheticInput::key(key);
    frames(2);
}

void Playthrough::type(std::string_view text) {
    SyntheticInput::type(text);
    frames();
}

void Playthrough::leaveApp() {
    SyntheticInput::minimise();
    frames();
}

void Playthrough::returnToApp() {
    SyntheticInput::restore();
    frames();
}

// The worker returns its results in the order of the requests, so that one unfinished job holds back all later ones.
void Playthrough::holdFiles() {
    const std::shared_future<void> end = m_theatre->files.emplace().get_future();
    // The job waits for a promise that gets no value. Its destruction is enough to end the wait.
    Worker::instance().run([end] { return (end.wait(), true); }, [](bool) {}).keepForever();
}

void Playthrough::deliverFiles() {
    // Without the promise, awaitOthers() waits for the worker again, so the next frame also
    // catches up with the jobs that were held back.
    m_theatre->files.reset();
    frames();
}

// What only a test can do

void Playthrough::arrange(std::function<void(rules::Turn&)> rule) {
    sandbox().arrange(std::move(rule));
    frames(3);
}

const rules::Player& Playthrough::player() {
    return sandbox().player();
}

Sandbox& Playthrough::sandbox() {
    return m_theatre->sandbox.value();
}

// The surprises are carried over into the setup for the next sandbox. Until startSandbox() is
// called, frames go on without a server, but sandbox(), player() and arrange() throw.
void Playthrough::stopSandbox() {
    m_theatre->setup.surprises = sandbox().game.surprises;
    m_theatre->sandbox.reset();
}

void Playthrough::startSandbox() {
    m_theatre->startSandbox();
}

// Changes to this take effect at the next launch(), not in the running client.
Launch& Playthrough::nextLaunch() {
    return m_theatre->launch;
}

Application& Playthrough::application() {
    return *m_theatre->client.value().application();
}

Root& Playthrough::root() {
    return m_theatre->client.value().root();
}

World& Playthrough::world() {
    // fail() throws, so the null pointer isn't dereferenced below.
    if (!World::current())
        fail("There is no game", Here::current());
    return *World::current();
}

std::optional<int> Playthrough::exitCode() const {
    return m_theatre->client.value().exitCode();
}

void Playthrough::expectComplaint(std::string part) {
    m_theatre->log.expected.push_back(std::move(part));
}

void Playthrough::allowComplaint(std::string part) {
    m_theatre->log.allowed.push_back(std::move(part));
}

bool Playthrough::wasLogged(std::string_view part) const {
    return m_theatre->log.holds(part);
}

} // namespace quintfell
