#pragma once

#include "core/events/subscription.h"
#include "core/lifetime/census.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>

namespace quintfell {

// The part of Callbacks that doesn't depend on the callbacks' arguments.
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

    // Exists during a call. It keeps the places of all entries and the memory of ended callbacks, because one of them
    // may be running.
    class Calling {
    public:
        explicit Calling(std::shared_ptr<State> state);
        Calling(const Calling&) = delete;
        Calling& operator=(const Calling&) = delete;
        ~Calling();

        // The number of callbacks when the call began.
        std::size_t count() const { return m_count; }
        const Entry& operator[](std::size_t index) const;

    private:
        std::shared_ptr<State> m_called;
        std::size_t m_count;
    };

    ~CallbackList();

    Subscription addEntry(std::unique_ptr<Entry> entry);

    std::shared_ptr<State> m_state; // made with the first callback, because many lists never get one
};

// An ordered list of callbacks, each held by its Subscription. Signals, the events queue, resource handles and sockets
// are built on it. During a call, callbacks may end themselves or others, call the list again, or destroy the object
// that owns it. They may also add callbacks, which wait for the next call.
template <class... Args>
class Callbacks : public CallbackList {
public:
    using Callback = std::function<void(Args...)>;

    [[nodiscard]] Subscription add(Callback callback) {
        auto entry = std::make_unique<Called>();
        entry->callback = std::move(callback);
        return addEntry(std::move(entry));
    }

    // Calls all present callbacks in the order of adding. Repeated calls allocate no memory. If a callback throws, the
    // call ends, and the list stays usable.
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
