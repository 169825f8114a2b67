#pragma once

#include "core/events/subscription.h"
#include "core/serialization/value.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class Browser;

// Calls a method of the web service. Several calls can run at the same time, and they may outlive this object. The
// address contains the player's key, so it is logged without its query.
class IEnvironmentAction {
public:
    using Handler = std::function<void(const Value& response, std::string_view result)>;

    virtual ~IEnvironmentAction() = default;

    // Calls the method, and then the handler once. If there is no valid reply, the result is "E_ERROR". Ending the
    // subscription drops the handler, but doesn't cancel the call. Without a handler, the reply is ignored.
    virtual void perform(Subscription& held, const Value& parameters, Handler handler) const = 0;

    // Calls the method and ignores the result.
    void send(const Value& parameters = {}) const;

    virtual std::string toString() const = 0;
};

// Sends a web request, with the parameters as JSON in the variable "data". The reply is {result, response}.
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

// Opens a page in the browser and calls the handler at once. The window of the page has a name, so that a phone's
// browser shows a later page in the same window.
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

// Reads {type: "http", http: {url}} or {type: "browser", browser: {url, target}}. For any other value, logs that and
// returns null. The name of the method is only for the log.
std::unique_ptr<IEnvironmentAction> tryParse(std::string_view name, const Value& descriptor, Browser& browser);

} // namespace EnvironmentActionsFactory

} // namespace quintfell
