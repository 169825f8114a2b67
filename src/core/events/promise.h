#pragma once

#include <functional>
#include <memory>
#include <string>

namespace quintfell {

// Delivers one text to one callback through the events queue. The first result that isn't empty is delivered. After the
// promise was destroyed, nothing is delivered.
class Promise {
public:
    explicit Promise(std::function<void(const std::string&)> callback);
    Promise(const Promise&) = delete;
    Promise& operator=(const Promise&) = delete;
    ~Promise();

    void resolveAsync(const std::string& result);
    void abandon();

private:
    struct State;

    std::shared_ptr<State> m_state;
};

} // namespace quintfell
