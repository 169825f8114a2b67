/*
 * Builds console commands that start parts of the tutorial by hand. The commands keep references
 * to the world and the mocker and use them when they are called. A movie is handed to the world's
 * juggler as a script.
 */
#include "app/tools/tutorial_commands.h"

#include "agents/intro/mocked_location.h"
#include "app/tools/command_arguments.h"
#include "core/console/console_events.h"
#include "core/scripts/commands.h"
#include "core/scripts/frame_items.h"
#include "environment/environment.h"
#include "game/intro_manager.h"
#include "servermodel/config/game_options.h"
#include "world/hint/hints_manager.h"
#include "world/movie/movie_screen.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

static void playMovieByHand(World& world, const std::string& movieId) {
    View& view = world.view();
    view.enter(View::Screen::MOVIE);
    // Leaving the movie screen is a step of the script, behind the movie, so that the screen stays
    // until then. The step keeps a reference to the view, which must still exist when it runs.
    const Commands steps{view.movie().play(movieId),
                         std::make_shared<CmdCustom>([&view] { view.leave(View::Screen::MOVIE); }, "leave movie")};
    world.juggler().start(std::make_shared<ScriptPlayer>(steps, "movie"));
}

static void skipTutorial(World& world) {
    world.intro().markCompleted();
    world.environment().relogon();
}

std::vector<ConsoleWord> tutorialCommands(World& world, MockedLocation& mocker) {
    using Args = CommandArguments;
    // Shared by "hint" and "-hint", so that the removal names the owner of the source that set the
    // hint.
    const HintSource& source = HintsManager::DEBUG_SOURCE;
    return {
        {"execMock", [&](Args args) { mocker.playScript(args.text(0, GameOptions::INTRO_SCRIPT), [] {}); }},
        {"hint", [&](Args args) { world.hints().update("conf_hint_script_" + args.text(0, "attack"), source); }},
        {"-hint", [&](Args) { world.hints().remove(source.owner); }},
        {"movie", [&](Args args) { playMovieByHand(world, args.text(0, "conf_movie_intro_opening")); }},
        {"skiptutorial", [&](Args) { skipTutorial(world); }},
    };
}

} // namespace quintfell
