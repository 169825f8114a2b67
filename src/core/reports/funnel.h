#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace quintfell {

// Passes reports from the code that raises them to the handler that sends them. Reports wait while no handler is
// installed. A new handler gets all waiting reports, the oldest first.
template <class Report>
class Funnel {
public:
    using Handler = std::function<void(const Report&)>;

    void setupHandler(Handler handler) {
        m_handler = std::move(handler);
        if (!m_handler)
            return;
        for (const Report& report : std::exchange(m_waiting, {}))
            send(report);
    }

    void send(Report report) {
        if (const Handler handler = m_handler)
            handler(report);
        else
            m_waiting.push_back(std::move(report));
    }

private:
    Handler m_handler;
    std::vector<Report> m_waiting;
};

} // namespace quintfell
