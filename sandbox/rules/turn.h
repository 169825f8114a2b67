#pragma once

#include "sandbox/rules/goods.h"
#include "sandbox/rules/player.h"
#include "sandbox/rules/surprises.h"

#include <functional>

namespace quintfell::rules {

// Returns a random number from 0 to sides - 1.
using Dice = std::function<std::int32_t(std::int32_t sides)>;

// Thrown by a rule to refuse a request. All changes of the turn are undone, so a rule may still check conditions after
// its first changes.
struct Refusal {
    std::optional<HomeNotificationType> reason; // the notification that the player gets
};

inline void require(bool condition, std::optional<HomeNotificationType> reason = {}) {
    if (!condition)
        throw Refusal{reason};
}

// One turn of a player, as the rules see it. It succeeds completely or changes nothing: the player is saved at its end,
// and only then are the messages sent to the client.
struct Turn {
    Player& player;
    Location& home;
    const Dice& dice;
    std::int64_t systemTime;
    std::int64_t now; // game time; in the rule of a timer, the moment when it ran out
    const Surprises& surprises;
    std::vector<MessagePtr> outbox;

    // Tournament points that the player has won or lost in this turn. The tournament takes them over when it is
    // refreshed.
    std::int32_t points = 0;

    // Returns the part of numbers.yaml that says what this player begins with.
    Numbers beginnings() const { return numbers(player.isGrown ? "homes.grown" : "homes.fresh"); }

    // Adds the goods to those of the player. Amounts may be negative, but the player never holds less than 0.
    void give(const Goods& goods);
    void set(const std::string& goodsName, std::int32_t num);

    // Takes the goods from the player. Refuses if the player has too little.
    void pay(const Goods& price);

    // Counts a deed that a quest may ask for.
    void count(const std::string& deed) { ++player.deeds[deed]; }

    // True if this surprise may come now. Only the intro and the hints may come while the player is being taught.
    bool brings(Surprise surprise) const {
        const bool isLesson = surprise == Surprise::INTRO || surprise == Surprise::HINTS;
        return surprises.contains(surprise) && (isLesson || !player.isBeingTaught());
    }

    bool happens(double percent) const { return dice(10'000) < percent * 100; }

    void startTimer(Item& item, std::int64_t duration) const { item.timer = {now + duration, duration}; }

    // Sends the message at the end of the turn, after those that were sent before. The changes of the home come after
    // all messages of the rules, unless tellHome() sends them earlier.
    template <class Message>
    void send(Message message) {
        outbox.push_back(std::make_shared<const Message>(std::move(message)));
    }

    // Writes the id of the items' location and the time into the list.
    void address(MsgItems::ItemList& list, std::uint64_t who) const;

    // Refreshes all items, and sends the changes of the home before any later message.
    std::function<void()> tellHome;
};

} // namespace quintfell::rules
