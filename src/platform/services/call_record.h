#pragma once

#include <deque>
#include <string>

namespace quintfell {

// Records the last calls of a service, each as one line. A stand-in sends them nowhere else.
class CallRecord {
public:
    void add(std::string call) {
        if (m_calls.size() == MOST_CALLS)
            m_calls.pop_front();
        m_calls.push_back(std::move(call));
    }

    const std::deque<std::string>& all() const { return m_calls; }
    void clear() { m_calls.clear(); }

private:
    static constexpr std::size_t MOST_CALLS = 256;

    std::deque<std::string> m_calls;
};

} // namespace quintfell
