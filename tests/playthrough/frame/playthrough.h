#pragma once

#include "core/math/geometry.h"
#include "platform/window/keystroke.h"
#include "tests/playthrough/frame/target.h"

#include <gtest/gtest.h>

#include <chrono>

namespace quintfell {

using namespace std::chrono_literals;

class Application;
class Root;
class Sandbox;
class Sight;
class World;
struct Launch;
namespace rules {
struct Turn;
struct Player;
} // namespace rules

// Plays the real application with the real packs and the real sandbox, without a screen and with the test's clock. A
// story mostly does what a player can do. A function with a target waits for it. If the target doesn't appear, the
// story fails with a list of what is on the screen. It also fails if the client or the sandbox logs an error or a
// warning.
//
//   QUINTFELL_PICTURES=folder   saves each step(), and each failure, as a picture
//   QUINTFELL_SIZE=1600x720     plays in a window of that size
//   QUINTFELL_LOG=1             prints the log
class Playthrough : public testing::Test {
protected:
    using Duration = std::chrono::milliseconds;

    // The line of a story that a failure is reported for. Clang 14, and so the linter, has no std::source_location.
    struct Here {
        static Here current(const char* file = __builtin_FILE(), int line = __builtin_LINE()) { return {file, line}; }

        const char* file;
        int line;
    };

    // How long a function waits, in the game's time. For a longer wait, call pass() first.
    static constexpr Duration PATIENCE = 20s;

    Playthrough();
    ~Playthrough() override;

    // Starts the game, or restarts it if it is running, and waits until the player can play.
    void start(Here here = Here::current());
    // Like start(), but a new player begins with a grown home.
    void startGrown(Here here = Here::current());
    // Like start(), but doesn't wait.
    void launch();
    void waitForGame(Here here = Here::current());
    void quit();

    // What the player sees
    void see(const Target& target, Here here = Here::current());
    void seeNo(const Target& target, Here here = Here::current()); // waits until the target is gone
    bool sees(const Target& target);                               // doesn't wait
    void waitUntil(const std::string& what, const std::function<bool()>& happened, Here here = Here::current());
    Sight sight();
    // Lets time pass so that things come to rest, and saves a picture if QUINTFELL_PICTURES is set.
    void step(const std::string& name, Duration rest = 1s);

    // What the player does. Places are in stage units.
    void tap(const Target& target, Here here = Here::current()); // drags the ground first if necessary
    void hover(const Target& target, Here here = Here::current());
    void tapAt(Point place);
    void drag(Point from, Point to); // holds still before letting go
    // Drags the list or the ground that the target is on, until the target is in sight.
    void scrollTo(const Target& target, Here here = Here::current());
    Point placeOf(const Target& target, Here here = Here::current());
    void back() { press({.keyCode = Key::BACK}); }
    void press(Keystroke key);
    void type(std::string_view text);
    // Brings another app to the front.
    void leaveApp();
    // Brings the game to the front again.
    void returnToApp();
    // Simulates a slow disk. What the game reads or decodes from now on only arrives when deliverFiles() is called.
    void holdFiles();
    void deliverFiles();

    // Lets time pass. For more than five seconds the frames are longer, so that clocks keep up but animations don't.
    void pass(Duration time);
    void frames(int count = 1);

    // What only a test can do

    // Changes the player at the server, before the start or during the game.
    void arrange(std::function<void(rules::Turn&)> rule);
    const rules::Player& player();
    Sandbox& sandbox();
    void stopSandbox();
    void startSandbox(); // at the same addresses, with the same players
    Launch& nextLaunch();
    Application& application();
    Root& root();
    World& world();
    std::optional<int> exitCode() const;

    // Allows errors and warnings with this text, and fails the story if there is none.
    void expectComplaint(std::string part);
    // Allows errors and warnings with this text.
    void allowComplaint(std::string part);
    bool wasLogged(std::string_view part) const;

private:
    struct Theatre;

    [[noreturn]] void fail(const std::string& what, Here here);

    std::unique_ptr<Theatre> m_theatre;
};

} // namespace quintfell
