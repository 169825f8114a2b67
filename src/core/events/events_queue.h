#pragma once

#include "core/events/callbacks.h"

#include <concepts>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace quintfell {

// Identifies a kind of event. An event class has it as a static constant, usually called ID. A class with two outcomes
// has two of them.
class EventId {
public:
    EventId() : index(next()) {}
    EventId(const EventId&) = delete;
    EventId& operator=(const EventId&) = delete;

    const std::size_t index;

private:
    static std::size_t next() {
        static std::size_t count = 0;
        return count++;
    }
};

class IEvent {
public:
    virtual ~IEvent() = default;
    virtual const EventId& id() const = 0;
};

// Carries events between parts of the program that don't know each other. Posted events wait for processAll(), which
// the application calls in each frame, and during the start also between frames. Events that a handler posts are
// delivered before older ones. For example, A and B are waiting, A's handler posts X and Y, and X's handler posts Z:
// the order is then A, X, Z, Y, B.
class EventsQueue {
public:
    EventsQueue();

    // The application's queue. Tests may make their own.
    static EventsQueue& instance();

    void post(std::unique_ptr<IEvent> event);

    // Calls the function at the next delivery. With whileAlive() the call is dropped if its owner is destroyed before.
    // If others may want to react too, post an event instead.
    void callLater(std::function<void()> function);

    // Calls the handler for every event of this kind, beginning with the next delivery. All handlers get the same
    // object, in the order of subscribing, and may change it.
    template <std::derived_from<IEvent> Event>
    [[nodiscard]] Subscription subscribe(const EventId& id, std::function<void(Event&)> handler) {
        return handlers(id).add([handler = std::move(handler)](IEvent& event) { handler(static_cast<Event&>(event)); });
    }

    template <std::derived_from<IEvent> Event>
    [[nodiscard]] Subscription subscribe(std::function<void(Event&)> handler) {
        return subscribe<Event>(Event::ID, std::move(handler));
    }

    // Delivers events until none is waiting. If a handler throws, the exception reaches the caller, and the remaining
    // events stay for the next call.
    void processAll();

private:
    using Handlers = Callbacks<IEvent&>;

    Handlers& handlers(const EventId& id);
    void moveFreshToFront();

    std::vector<std::unique_ptr<Handlers>> m_handlers; // by EventId::index
    std::vector<std::unique_ptr<IEvent>> m_waiting;    // the last one is delivered next
    std::vector<std::unique_ptr<IEvent>> m_fresh;      // posted since the last delivery, in this order
};

// Posts a new event to the application's queue, as in postEvent<EvMoved>(x, y).
template <std::derived_from<IEvent> Event, class... Args>
void postEvent(Args&&... args) {
    EventsQueue::instance().post(std::make_unique<Event>(std::forward<Args>(args)...));
}

} // namespace quintfell
