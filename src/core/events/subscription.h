#pragma once

#include <cstdint>
#include <memory>
#include <utility>

namespace quintfell {

// Holds a callback in its place. Whatever takes a callback answers one of these; once it is destroyed, or end() was
// called, the callback is never called again, not even later in a dispatch that is running now. Declare subscriptions
// as the last members of a class, so that they end before what their callbacks use.
class Subscription {
public:
    // Where the callback is kept.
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

    // Lets go without ending the callback: it stays for as long as what calls it.
    void keepForever() { m_source.reset(); }

    // True while the callback can still be called: false after end(), and once what calls it is gone.
    explicit operator bool() const { return m_source && m_source->holds(m_id); }

private:
    std::shared_ptr<Source> m_source;
    std::uint64_t m_id = 0;
};

} // namespace quintfell
