#include "core/events/promise.h"

#include "core/events/events_queue.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell {

struct Promise::State {
    int id;
    std::function<void(const std::string&)> callback;
    std::string result;
    bool abandoned = false;

    void notify() {
        if (abandoned) {
            Logger::debug(concat("[Promise][notify:", id, "] abandoned"));
            return;
        }
        Logger::debug(concat("[Promise][notify:", id, "]"));
        std::exchange(callback, nullptr)(result);
    }
};

Promise::Promise(std::function<void(const std::string&)> callback) {
    static int lastId = 0;
    m_state = std::make_shared<State>(State{++lastId, std::move(callback), {}});
}

Promise::~Promise() {
    abandon();
}

void Promise::abandon() {
    m_state->abandoned = true;
    m_state->callback = nullptr;
}

void Promise::resolveAsync(const std::string& result) {
    State& state = *m_state;
    if (result.empty()) {
        Logger::error(concat("[Promise][resolve:", state.id, "] empty"));
    } else if (!state.result.empty()) {
        Logger::debug(concat("[Promise][resolve:", state.id, "] already=", state.result, " new=", result));
    } else if (state.abandoned) {
        Logger::debug(concat("[Promise][resolve:", state.id, "] abandoned ", result));
    } else {
        Logger::debug(concat("[Promise][resolve:", state.id, "] ", result));
        state.result = result;
        EventsQueue::instance().callLater([delivered = m_state] { delivered->notify(); });
    }
}

} // namespace quintfell
