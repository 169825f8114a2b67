#pragma once

#include <functional>
#include <memory>
#include <string>

namespace quintfell {

// Delivers one text to one callback, through the events queue. The first result that is not empty wins. Destroying the
// promise abandons it: nothing is delivered any more.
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
