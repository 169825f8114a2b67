#pragma once

#include "core/events/subscription.h"
#include "core/lifetime/census.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

namespace quintfell {

// What every list of callbacks does, whatever its callbacks are called with.
class CallbackList {
public:
    CallbackList() = default;
    CallbackList(const CallbackList&) = delete;
    CallbackList& operator=(const CallbackList&) = delete;

    std::size_t size() const;
    bool empty() const { return size() == 0; }

protected:
    static constexpr std::uint64_t ENDED = 0;

    struct Entry {
        Entry() { ++Census::subscriptions; }
        Entry(const Entry&) = delete;
        Entry& operator=(const Entry&) = delete;
        virtual ~Entry() { --Census::subscriptions; }

        std::uint64_t id = ENDED;
    };

    struct State;

    // Holds what is called: entries keep their places and ended callbacks their memory, for one of them may be running.
    class Calling {
    public:
        explicit Calling(std::shared_ptr<State> state);
        Calling(const Calling&) = delete;
        Calling& operator=(const Calling&) = delete;
        ~Calling();

        // Those that were here when the call began.
        std::size_t count() const { return m_count; }
        const Entry& operator[](std::size_t index) const;

    private:
        std::shared_ptr<State> m_called;
        std::size_t m_count;
    };

    ~CallbackList();

    Subscription addEntry(std::unique_ptr<Entry> entry);

    std::shared_ptr<State> m_state; // made for the first callback, as many lists never get one
};

// An ordered list of callbacks, each held by its Subscription: what signals, the events queue, resource handles, timers
// and requests are made of. During a call everything may happen: callbacks may end themselves or others, add new ones
// (which wait for the next call), call again, or destroy the object that owns the list.
template <class... Args>
class Callbacks : public CallbackList {
public:
    using Callback = std::function<void(Args...)>;

    [[nodiscard]] Subscription add(Callback callback) {
        auto entry = std::make_unique<Called>();
        entry->callback = std::move(callback);
        return addEntry(std::move(entry));
    }

    // Calls every callback that is here now, in the order of adding. Once a steady state is reached it allocates
    // nothing. A callback that throws ends the call; the list stays usable.
    void call(Args... args) const {
        if (!m_state)
            return;
        const Calling calling(m_state);
        for (std::size_t i = 0; i < calling.count(); ++i)
            if (const Entry& entry = calling[i]; entry.id != ENDED)
                static_cast<const Called&>(entry).callback(args...);
    }

private:
    struct Called final : Entry {
        Callback callback;
    };
};

} // namespace quintfell
