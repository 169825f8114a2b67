/*
 * Carries out methods of the web service, either as web requests or as pages in the browser. The
 * factory chooses the class from the descriptor's type. Both kinds of request go through
 * callWebMethod, which unpacks the reply for the handler, and they differ in whether the
 * parameters travel in the address or in the body. A browser page has no reply, so its handler
 * just learns whether the page was opened.
 */
#include "environment/web/environment_action.h"

#include "core/logger/logger.h"
#include "core/serialization/json.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "core/text/path_utils.h"
#include "core/text/url_variables.h"
#include "environment/settings/locale.h"
#include "environment/web/result_code.h"
#include "platform/net/http_client.h"
#include "platform/services/browser.h"

namespace quintfell {

namespace {

std::string dataVariable(const Value& parameters) {
    return parameters.isNone() ? "" : writeUrlVariables({{"data", writeJson(parameters)}});
}

// Keeps a query that the address already has: "call?key=1" becomes "call?key=1&data=...", while
// "call" becomes "call?data=...".
std::string withParameters(const std::string& url, const Value& parameters) {
    if (parameters.isNone())
        return url;
    return concat(url, url.find('?') == std::string::npos ? "?" : "&", dataVariable(parameters));
}

Subscription callWebMethod(HttpRequest request, const std::string& localeName, IEnvironmentAction::Handler handler) {
    // Copied, because the request is moved to the client below, while the log still needs the
    // address when the answer comes.
    const std::string address(PathUtils::withoutQuery(request.url));
    Logger::trace(concat("[EnvironmentActionRequest][perform] ", address));
    if (!localeName.empty())
        request.headers.push_back("Accept-Language: " + localeName);
    // Lets the request run to its end even if the subscription is ended earlier, as the interface
    // promises.
    request.finishesUnheard = true;
    const auto onDone = [address, handler = std::move(handler)](const HttpResponse& answer) {
        if (!answer.ok())
            Logger::info(
                concat("[EnvironmentActionRequest][perform][", answer.status, " ", answer.error, "] ", address));
        if (!handler)
            return;
        // A failed request yields an empty value, so it takes the same path as a reply without
        // "result": the handler gets "E_ERROR".
        const Value reply = answer.ok() ? tryParseJSON(textOf(answer.body)) : Value();
        const Value& result = reply["result"];
        // The handler sees the reply and a view of a temporary text. Both are gone after the call,
        // so it must copy what it wants to keep.
        handler(reply["response"], result.isNone() ? std::string(ResultCode::E_ERROR) : result.toText());
    };
    return HttpClient::instance().send(std::move(request), onDone);
}

} // namespace

void IEnvironmentAction::send(const Value& parameters) const {
    Subscription call;
    perform(call, parameters, nullptr);
    // The subscription is a local variable, so the call has to be released from it before the
    // function returns.
    call.keepForever();
}

void EnvironmentActionRequest::perform(Subscription& held, const Value& parameters, Handler handler) const {
    held = callWebMethod({.url = withParameters(m_url, parameters)}, m_localeName, std::move(handler));
}

// The address stays unchanged and the JSON goes into the body as a form. Without parameters, the
// body is empty.
void EnvironmentActionRequest::performPost(Subscription& held, const Value& parameters, Handler handler) const {
    const std::string form = dataVariable(parameters);
    held = callWebMethod({.url = m_url,
                          .method = "POST",
                          .headers = {"Content-Type: application/x-www-form-urlencoded"},
                          .body = {form.begin(), form.end()}},
                         m_localeName, std::move(handler));
}

std::string EnvironmentActionRequest::toString() const {
    return concat("[EnvironmentActionRequest] url=", PathUtils::withoutQuery(m_url));
}

void EnvironmentActionBrowse::perform(Subscription& held, const Value& parameters, Handler handler) const {
    Logger::trace(concat("[EnvironmentActionBrowse][perform] url: ", PathUtils::withoutQuery(m_url)));
    // No subscription is needed for a page, but an earlier call may still be held here. Its
    // handler must not run after this one.
    held.end();
    const bool isOpen = m_browser.open(withParameters(m_url, parameters), m_target);
    if (handler)
        handler({}, isOpen ? ResultCode::E_OK : ResultCode::E_ERROR);
}

std::string EnvironmentActionBrowse::toString() const {
    return concat("[EnvironmentActionBrowse] url:", PathUtils::withoutQuery(m_url), " target:", m_target);
}

std::unique_ptr<IEnvironmentAction> EnvironmentActionsFactory::tryParse(std::string_view name, const Value& descriptor,
                                                                        Browser& browser) {
    const std::string type = descriptor["type"].toText();
    // The type is also the key of the details. With {type: "http", browser: {url}}, the url is
    // empty and the descriptor is rejected.
    const std::string& url = descriptor[type]["url"].text();
    if (type == "http") {
        // The language is fixed when the action is created. After a change of language, requests
        // use the new one once the actions are created again.
        if (!url.empty())
            return std::make_unique<EnvironmentActionRequest>(url, Locale::localeName());
        Logger::error(concat("[EnvironmentActionRequest][create] Failed with _desc: ", name));
    } else if (type == "browser") {
        if (const std::string& target = descriptor[type]["target"].text(); !url.empty() && !target.empty())
            return std::make_unique<EnvironmentActionBrowse>(browser, url, target);
        Logger::error(concat("[EnvironmentActionBrowse][create] Failed to parse: ", name));
    } else if (type == "function") {
        Logger::error(
            concat("[EnvironmentActionCall] ", name, ": supported only by the browser edition of the client"));
    } else {
        Logger::warning("[EnvironmentActionsFactory] unknown method type: " + type);
    }
    return nullptr;
}

} // namespace quintfell
