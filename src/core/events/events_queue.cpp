#include "core/events/events_queue.h"

#include <algorithm>
#include <iterator>

namespace quintfell {

namespace {

class EvCall final : public IEvent {
public:
    static inline const EventId ID;

    explicit EvCall(std::function<void()> function) : m_function(std::move(function)) {}
    const EventId& id() const override { return ID; }
    void call() const { m_function(); }

private:
    std::function<void()> m_function;
};

} // namespace

EventsQueue::EventsQueue() {
    subscribe<EvCall>([](const EvCall& event) { event.call(); }).keepForever();
}

EventsQueue& EventsQueue::instance() {
    static EventsQueue queue;
    return queue;
}

void EventsQueue::post(std::unique_ptr<IEvent> event) {
    m_fresh.push_back(std::move(event));
}

void EventsQueue::callLater(std::function<void()> function) {
    post(std::make_unique<EvCall>(std::move(function)));
}

void EventsQueue::processAll() {
    // Events that were posted since the last delivery come after those that a failed pass left behind.
    m_waiting.insert(m_waiting.begin(), std::make_move_iterator(m_fresh.rbegin()),
                     std::make_move_iterator(m_fresh.rend()));
    m_fresh.clear();

    while (!m_waiting.empty()) {
        const std::unique_ptr<IEvent> event = std::move(m_waiting.back());
        m_waiting.pop_back();
        if (const std::size_t index = event->id().index; index < m_handlers.size() && m_handlers[index])
            m_handlers[index]->call(*event);
        moveFreshToFront();
    }
}

void EventsQueue::moveFreshToFront() {
    std::move(m_fresh.rbegin(), m_fresh.rend(), std::back_inserter(m_waiting));
    m_fresh.clear();
}

EventsQueue::Handlers& EventsQueue::handlers(const EventId& id) {
    if (id.index >= m_handlers.size())
        m_handlers.resize(id.index + 1);
    if (!m_handlers[id.index])
        m_handlers[id.index] = std::make_unique<Handlers>();
    return *m_handlers[id.index];
}

} // namespace quintfell
