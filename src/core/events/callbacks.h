#pragma once

#include "core/events/subscription.h"
#include "core/lifetime/census.h"

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace quintfell {

// An ordered list of callbacks, each held by its Subscription: what signals, the events queue, resource handles, timers
// and requests are made of. During a call everything may happen: callbacks may end themselves or others, add new ones
// (which wait for the next call), call again, or destroy the object that owns the list.
template <class... Args>
class Callbacks {
public:
    using Callback = std::function<void(Args...)>;

    Callbacks() = default;
    Callbacks(const Callbacks&) = delete;
    Callbacks& operator=(const Callbacks&) = delete;

    ~Callbacks() {
        if (m_state)
            m_state->close();
    }

    [[nodiscard]] Subscription add(Callback callback) {
        if (!m_state)
            m_state = std::make_shared<State>();
        m_state->entries.push_back(std::make_unique<Entry>(++m_state->lastId, std::move(callback)));
        return {m_state, m_state->lastId};
    }

    // Calls every callback that is here now, in the order of adding. Once a steady state is reached it allocates
    // nothing. A callback that throws ends the call; the list stays usable.
    void call(Args... args) const {
        if (!m_state)
            return;
        const std::shared_ptr<State> state = m_state;
        const typename State::Calling calling(*state);
        const std::size_t count = state->entries.size();
        for (std::size_t i = 0; i < count; ++i)
            if (const Entry& entry = *state->entries[i]; entry.id != ENDED)
                entry.callback(args...);
    }

    std::size_t size() const { return m_state ? m_state->living() : 0; }
    bool empty() const { return size() == 0; }

private:
    static constexpr std::uint64_t ENDED = 0;

    struct Entry {
        Entry(std::uint64_t number, Callback called) : id(number), callback(std::move(called)) {
            ++Census::subscriptions;
        }
        Entry(const Entry&) = delete;
        Entry& operator=(const Entry&) = delete;
        ~Entry() { --Census::subscriptions; }

        std::uint64_t id;
        Callback callback;
    };

    struct State : Subscription::Source {
        std::vector<std::unique_ptr<Entry>> entries;
        std::uint64_t lastId = 0;
        int depth = 0;
        bool hasEnded = false;

        // While a call runs, entries keep their places and ended callbacks their memory: one of them may be running.
        class Calling {
        public:
            explicit Calling(State& state) : m_calledState(state) { ++m_calledState.depth; }
            Calling(const Calling&) = delete;
            Calling& operator=(const Calling&) = delete;

            ~Calling() {
                if (--m_calledState.depth == 0)
                    m_calledState.sweep();
            }

        private:
            State& m_calledState;
        };

        void end(std::uint64_t id) override {
            for (const auto& entry : entries)
                if (entry->id == id) {
                    entry->id = ENDED;
                    hasEnded = true;
                    break;
                }
            if (depth == 0)
                sweep();
        }

        bool holds(std::uint64_t id) const override {
            for (const auto& entry : entries)
                if (entry->id == id)
                    return true;
            return false;
        }

        void close() {
            for (const auto& entry : entries)
                entry->id = ENDED;
            hasEnded = !entries.empty();
            if (depth == 0)
                sweep();
        }

        // What a callback holds may end further subscriptions of this list when it goes, so it goes last.
        void sweep() {
            if (!std::exchange(hasEnded, false))
                return;
            std::vector<std::unique_ptr<Entry>> ended;
            std::size_t kept = 0;
            for (auto& entry : entries)
                if (entry->id == ENDED)
                    ended.push_back(std::move(entry));
                else
                    std::swap(entries[kept++], entry);
            entries.resize(kept);
        }

        std::size_t living() const {
            std::size_t count = 0;
            for (const auto& entry : entries)
                count += entry->id != ENDED;
            return count;
        }
    };

    std::shared_ptr<State> m_state; // made for the first callback, as many lists never get one
};

} // namespace quintfell
