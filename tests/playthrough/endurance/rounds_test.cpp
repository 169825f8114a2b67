#include "core/lifetime/census.h"
#include "sandbox/rules/themes/raids/raids.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

#include <map>

namespace quintfell {

class EnduranceOfRounds : public Playthrough {
protected:
    using Counts = std::map<std::string, std::ptrdiff_t>;

    void visitHome() {
        tap(widget(HomeItemType::debug_cat, 3));
        tap("Collections");
        see(window("window_collections"));
        back();
    }

    void raid() {
        tap("Map");
        tap(picture("map_cottage"));
        see(window("window_hud_raid"));
        const auto& items = player().raid.value().place.items;
        const auto box = std::ranges::find_if(items, [](const auto& each) {
            return each.second.type == rules::FISH_BOX && each.second.state == rules::ACTIVE;
        });
        tap(widget(box->first));
        tap("Steal");
        waitUntil("the end of the theft", [&] { return world().view().raidField().isIdle(); });
        tap("Leave");
        tap("End the raid");
        tap("Continue");
        waitUntil("the end of the raid", [&] { return world().currentScreen() != "raid"; });
    }

    void fightBoss() {
        if (world().currentScreen() == "home")
            tap("Map");
        tap("Challenge");
        tap("Attack!");
        tap("After him!");
        tap("Home");
    }

    void visitTournament() {
        tap("Tournament");
        pass(1s);
        if (sees("A cup for your cats!"))
            return tap("Collect");
        if (world().currentScreen() == "home") // in a break between cups, whose window closes at its end
            return pass(30s);
        see("Ends in");
        waitForGame();
        back();
        see("Quest");
    }

    void logInAnew() {
        sandbox().host.server.refuses = true;
        sandbox().host.server.cutLines();
        see("Lost the thread");
        sandbox().host.server.refuses = false;
        tap("Try again");
        waitForGame();
    }

    // Takes back what the player has won. It would be shown, so that its nodes would be counted too.
    void undoProgress() {
        arrange([this](rules::Turn& turn) {
            for (auto& [id, item] : turn.home.items)
                if (m_firstItems.contains(id) && item.type != rules::Type::debug_tournamentController)
                    item = m_firstItems.at(id);
            for (const auto& [goods, amount] : {std::pair{"energy", 10}, {"fish", 250}, {"souls", 30}, {"stars", 4}})
                turn.set(goods, amount);
            turn.player.luck = rules::Luck::WINS;
        });
    }

    // Returns the lowest counts within some time, because a cat that washes itself has more nodes than one that sits.
    Counts countAtRest() {
        Counts least;
        for (int look = 0; look < 40; ++look) {
            frames(10);
            const Counts now{{"nodes", Census::nodes},
                             {"windows", std::ssize(sight().windows())},
                             {"subscriptions", Census::subscriptions},
                             {"texture links", Census::textureLinks}};
            for (const auto& [what, count] : now)
                least[what] = look == 0 ? count : std::min(least[what], count);
        }
        return least;
    }

    decltype(rules::Location::items) m_firstItems;
};

TEST_F(EnduranceOfRounds, ThirtyRoundsLeaveNoMoreThanThree) {
    allowComplaint("[Connection]");
    allowComplaint("Boss level decreased"); // because undoProgress() resets it
    start();
    m_firstItems = player().home.items;
    undoProgress();
    Counts third;
    for (int round = 1; round <= 30; ++round) {
        SCOPED_TRACE(round);
        if (round % 3 == 2)
            logInAnew();
        visitHome();
        raid();
        fightBoss();
        visitTournament();
        undoProgress();
        if (round == 3)
            third = countAtRest();
    }
    // The caches of avatars and sounds can have a few subscriptions more or less, depending on the players and sounds
    // of the last rounds. If every log-in left a subscription behind, there would be nine more by now.
    constexpr int WAVERING = 6;
    for (const auto& [what, count] : countAtRest())
        EXPECT_LE(count, third.at(what) + (what == "subscriptions" ? WAVERING : 0)) << what;
}

} // namespace quintfell
