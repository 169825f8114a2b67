// The running tournament, and the cup of one that is over.

#include "agents/home/themes.h"
#include "agents/item_stats.h"
#include "game/home/home_globals.h"
#include "game/tournament/tournament_manager.h"
#include "protocol/home_numbers.h"
#include "servermodel/home/tournament_items.h"
#include "world/world.h"

namespace quintfell {

// These values go to the stats list under debug paths, which are written out here and don't come
// from GameOptions.
static const ItemStats<TournamentController> TOURNAMENT_STATS{
    {"debug/tournament/index", &TournamentController::index},
    {"debug/tournament/league", &TournamentController::league},
    {"debug/tournament/score", &TournamentController::currentScore},
    {"debug/tournament/rank", &TournamentController::currentRank},
};

static void updateTournamentController(TournamentController& controller, World& world) {
    world.tournament().updateController(controller);
    TOURNAMENT_STATS.write(controller, world.statsList());
}

static const AgentType<TournamentController> TOURNAMENT_AGENT{
    .update = updateTournamentController,
    .remove = [](TournamentController& controller, World& world) { world.tournament().removeController(controller); },
};

static void updateTournamentCup(TournamentCup& cup, World& world) {
    // The reward is read on each update and not at creation, so a changed item is read anew. This
    // has to come before updateCup, so that the manager gets a cup whose reward is already filled
    // in.
    cup.readReward(world.homeGlobals().stylesLib());
    world.tournament().updateCup(cup);
}

// The cup and the controller have separate methods on the same manager, so the cup of a finished
// tournament is handled apart from the running one.
static const AgentType<TournamentCup> CUP_AGENT{
    .update = updateTournamentCup,
    .remove = [](TournamentCup& cup, World& world) { world.tournament().removeCup(cup); },
};

void addHomeTournament(LocationTable& table) {
    table.agent(HomeItemClass::tournamentController, TOURNAMENT_AGENT);
    table.agent(HomeItemClass::tournamentCup, CUP_AGENT);
}

} // namespace quintfell
