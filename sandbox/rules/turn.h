#pragma once

#include "sandbox/rules/goods.h"
#include "sandbox/rules/player.h"
#include "sandbox/rules/surprises.h"

#include <functional>

namespace quintfell::rules {

// A number from 0 up to, not including, the sides.
using Dice = std::function<std::int32_t(std::int32_t sides)>;

// Thrown by a rule that says no. All that the turn has changed is taken back, so a rule may check as it goes.
struct Refusal {
    std::optional<HomeNotificationType> reason; // what the player is told
};

inline void require(bool condition, std::optional<HomeNotificationType> reason = {}) {
    if (!condition)
        throw Refusal{reason};
}

// One step in the game of one player, as a rule sees it. It happens whole or not at all: the player is saved at its
// end, and only then does the client hear of it.
struct Turn {
    Player& player;
    Location& home;
    const Dice& dice;
    std::int64_t systemTime;
    std::int64_t now; // game time; for a timer that has run out, the moment when it did
    const Surprises& surprises;
    std::vector<MessagePtr> outbox;

    // For the tournament: rules add what the player has won or lost, and whoever keeps the score takes it when it is
    // refreshed.
    std::int32_t points = 0;

    // What this player begins with.
    Numbers beginnings() const { return numbers(player.isGrown ? "homes.grown" : "homes.fresh"); }

    // An amount may be negative; nobody holds less than nothing.
    void give(const Goods& goods);
    void set(const std::string& goodsName, std::int32_t num);

    // Refuses when the player has too little.
    void pay(const Goods& price);

    // The player did what a quest may ask for.
    void count(const std::string& deed) { ++player.deeds[deed]; }

    // Whether it may come now. Nothing else interrupts the intro or a hint.
    bool brings(Surprise surprise) const {
        const bool isLesson = surprise == Surprise::INTRO || surprise == Surprise::HINTS;
        return surprises.contains(surprise) && (isLesson || !player.isBeingTaught());
    }

    bool happens(double percent) const { return dice(10'000) < percent * 100; }

    void startTimer(Item& item, std::int64_t duration) const { item.timer = {now + duration, duration}; }

    // Behind what was sent before. The news of the home come last, unless tellHome() puts them here.
    template <class Message>
    void send(Message message) {
        outbox.push_back(std::make_shared<const Message>(std::move(message)));
    }

    // Says whose list it is, and the time.
    void address(MsgItems::ItemList& list, std::uint64_t who) const;

    // Brings all items up to date and sends the news of the home now.
    std::function<void()> tellHome;
};

} // namespace quintfell::rules
