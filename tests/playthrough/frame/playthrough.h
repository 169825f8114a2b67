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

// The real application with the real packs against the real sandbox, without a screen and on the test's clock. A story
// does only what a player can do. Whatever names a target waits for it, and ends the story with a list of what is on
// the screen when it doesn't come. An error or a warning in the log of client or sandbox fails the story too.
//
//   QUINTFELL_PICTURES=folder   saves each step(), and each failure, as a picture
//   QUINTFELL_SIZE=1600x720     plays in a window of that size
//   QUINTFELL_LOG=1             prints the log
class Playthrough : public testing::Test {
protected:
    using Duration = std::chrono::milliseconds;

    // The line of a story at which a failure is told. Clang 14, and so the linter, has no std::source_location.
    struct Here {
        static Here current(const char* file = __builtin_FILE(), int line = __builtin_LINE()) { return {file, line}; }

        const char* file;
        int line;
    };

    // Of the game's time. For a longer wait, pass() it.
    static constexpr Duration PATIENCE = 20s;

    Playthrough();
    ~Playthrough() override;

    // Starts the game, anew when it runs already, and waits until the player can play. Only a new player is grown.
    void start(Here here = Here::current());
    void startGrown(Here here = Here::current());
    // The same without waiting, for a start that goes wrong.
    void launch();
    void waitForGame(Here here = Here::current());
    void quit();

    // The eyes
    void see(const Target& target, Here here = Here::current());
    void seeNo(const Target& target, Here here = Here::current()); // waits until it is gone
    bool sees(const Target& target);                               // now
    void waitUntil(const std::string& what, const std::function<bool()>& happened, Here here = Here::current());
    Sight sight();
    // Lets things come to rest, and saves the picture if pictures are asked for.
    void step(const std::string& name, Duration rest = 1s);

    // The hands. Places are in stage units.
    void tap(const Target& target, Here here = Here::current()); // on the ground: drags that if need be
    void hover(const Target& target, Here here = Here::current());
    void tapAt(Point place);
    void drag(Point from, Point to); // and holds still before letting go
    // Drags the list or the ground on which it lies until it is in sight.
    void scrollTo(const Target& target, Here here = Here::current());
    Point placeOf(const Target& target, Here here = Here::current());
    void back() { press({.keyCode = Key::BACK}); }
    void press(Keystroke key);
    void type(std::string_view text);
    // Another app comes to the front; the game does again.
    void leaveApp();
    void returnToApp();
    // A slow disk: what the game reads or decodes from now on arrives only when it is delivered.
    void holdFiles();
    void deliverFiles();

    // More than five seconds pass in longer frames: clocks keep up, animations don't.
    void pass(Duration time);
    void frames(int count = 1);

    // Behind the scenes. The player may be arranged before the start or during the game.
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

    // Errors and warnings that hold this text are part of the story. An expected one must come.
    void expectComplaint(std::string part);
    void allowComplaint(std::string part);
    bool wasLogged(std::string_view part) const;

private:
    struct Theatre;

    [[noreturn]] void fail(const std::string& what, Here here);

    std::unique_ptr<Theatre> m_theatre;
};

} // namespace quintfell
