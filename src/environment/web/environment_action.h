#pragma once

#include "core/events/subscription.h"
#include "core/serialization/value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class Browser;

// One way to reach a method of the web service. It serves any number of calls at once, and they may outlive it. Its
// address holds the player's key, so it is logged without the query.
class IEnvironmentAction {
public:
    using Handler = std::function<void(const Value& response, std::string_view result)>;

    virtual ~IEnvironmentAction() = default;

    // The handler is called once; every failure is the result "E_ERROR". Ending the subscription doesn't end the call.
    // Without a handler the reply is dropped unread, whatever it says.
    virtual void perform(Subscription& held, const Value& parameters, Handler handler) const = 0;

    // For a call whose result nobody awaits.
    void send(const Value& parameters = {}) const;

    virtual std::string toString() const = 0;
};

// A web request with the parameters as JSON in the variable "data". The reply is {result, response}.
class EnvironmentActionRequest final : public IEnvironmentAction {
public:
    EnvironmentActionRequest(std::string url, std::string localeName)
        : m_url(std::move(url)), m_localeName(std::move(localeName)) {}

    void perform(Subscription& held, const Value& parameters, Handler handler) const override;
    void performPost(Subscription& held, const Value& parameters, Handler handler) const;
    std::string toString() const override;

private:
    std::string m_url;
    std::string m_localeName;
};

// Opens a page in the browser, and answers at once. The page's window has a name, by which a phone's browser would show
// a later page in its place.
class EnvironmentActionBrowse final : public IEnvironmentAction {
public:
    EnvironmentActionBrowse(Browser& browser, std::string url, std::string target)
        : m_browser(browser), m_url(std::move(url)), m_target(std::move(target)) {}

    void perform(Subscription& held, const Value& parameters, Handler handler) const override;
    std::string toString() const override;

private:
    Browser& m_browser;
    std::string m_url;
    std::string m_target;
};

namespace EnvironmentActionsFactory {

// From {type: "http", http: {url}} or {type: "browser", browser: {url, target}}. Anything else is logged, by the
// method's name, and gives none.
std::unique_ptr<IEnvironmentAction> tryParse(std::string_view name, const Value& descriptor, Browser& browser);

} // namespace EnvironmentActionsFactory

} // namespace quintfell
