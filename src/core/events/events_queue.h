#pragma once

#include "core/events/callbacks.h"

#include <concepts>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace quintfell {

// Names one kind of event. An event class holds it as a static constant, by custom called ID; a class with two outcomes
// holds two.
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

// The bus between parts that don't own each other. What is posted waits for processAll(), which the application calls
// once a frame. Delivery is depth first: what a handler posts comes before what waited already, so that with A and B
// waiting, A's handler posting X and Y, and X's handler posting Z, the order is A, X, Z, Y, B.
class EventsQueue {
public:
    EventsQueue();

    // The application's queue. Tests make their own.
    static EventsQueue& instance();

    void post(std::unique_ptr<IEvent> event);

    // Posts a call; whileAlive() lets it fall away with its owner. Prefer an event of its own for what others may want
    // to hear.
    void callLater(std::function<void()> function);

    // The handler hears every event of the kind from the next delivery on; all handlers get the same object, in the
    // order of subscribing, and may change it.
    template <std::derived_from<IEvent> Event>
    [[nodiscard]] Subscription subscribe(const EventId& id, std::function<void(Event&)> handler) {
        return handlers(id).add([handler = std::move(handler)](IEvent& event) { handler(static_cast<Event&>(event)); });
    }

    template <std::derived_from<IEvent> Event>
    [[nodiscard]] Subscription subscribe(std::function<void(Event&)> handler) {
        return subscribe<Event>(Event::ID, std::move(handler));
    }

    // Delivers until nothing waits. When a handler throws, the failure goes on to the caller and what waited stays for
    // the next call.
    void processAll();

private:
    using Handlers = Callbacks<IEvent&>;

    Handlers& handlers(const EventId& id);
    void moveFreshToFront();

    std::vector<std::unique_ptr<Handlers>> m_handlers; // by EventId::index
    std::vector<std::unique_ptr<IEvent>> m_waiting;    // the next one to deliver is the last
    std::vector<std::unique_ptr<IEvent>> m_fresh;      // posted since the last delivery, in order
};

// Makes an event for the application's queue: postEvent<EvMoved>(x, y).
template <std::derived_from<IEvent> Event, class... Args>
void postEvent(Args&&... args) {
    EventsQueue::instance().post(std::make_unique<Event>(std::forward<Args>(args)...));
}

} // namespace quintfell
