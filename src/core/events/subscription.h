#pragma once

#include <cstdint>
#include <memory>
#include <utility>

namespace quintfell {

// Keeps a callback registered. Most functions that keep a callback return a Subscription or fill one that they are
// given. Once it is destroyed, or end() was called, the callback is never called again, not even later in a dispatch
// that is running now. Declare subscriptions as the last members of a class, so that they end before the members that
// their callbacks use.
class Subscription {
public:
    // The list that holds the callback.
    class Source {
    public:
        virtual ~Source() = default;
        virtual void end(std::uint64_t id) = 0;
        virtual bool holds(std::uint64_t id) const = 0;
    };

    Subscription() = default;
    Subscription(std::shared_ptr<Source> source, std::uint64_t id) : m_source(std::move(source)), m_id(id) {}
    Subscription(Subscription&& other) noexcept : m_source(std::move(other.m_source)), m_id(other.m_id) {}

    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            end();
            m_source = std::move(other.m_source);
            m_id = other.m_id;
        }
        return *this;
    }

    ~Subscription() { end(); }

    void end() {
        if (const auto source = std::exchange(m_source, nullptr))
            source->end(m_id);
    }

    // Gives up control of the callback, which then stays registered as long as its source lives.
    void keepForever() { m_source.reset(); }

    // True while this object keeps a callback that can still be called.
    explicit operator bool() const { return m_source && m_source->holds(m_id); }

private:
    std::shared_ptr<Source> m_source;
    std::uint64_t m_id = 0;
};

} // namespace quintfell
