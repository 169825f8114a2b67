/*
 * Runs a log-on as a chain of replies: a device identifier or a social log-in, then a request for
 * a token, then "getClientApi", whose reply fills m_clientInfo and the table of methods. Each step
 * is held in m_step, so a new step replaces the one before. The chain ends by firing one of three
 * signals, and m_lastError tells why it failed. The remapper's social log-in is held apart in
 * m_remapLogIn, so both can wait at once. An address that starts the program can carry either
 * chain on.
 */
#include "environment/logon/logon_handler.h"

#include "core/logger/logger.h"
#include "core/reports/error_handler.h"
#include "core/text/path_utils.h"
#include "core/text/user_id.h"
#include "environment/settings/local_data.h"
#include "environment/settings/locale.h"
#include "environment/settings/mobile_options.h"
#include "environment/tracking/google_analytics_handler.h"
#include "environment/web/reply_values.h"
#include "environment/web/result_code.h"
#include "platform/services/phone_services.h"

namespace quintfell {

namespace {

constexpr std::string_view ACCOUNT_DDL = "ddl";
// Remapper::isLinked() compares the stored type with the same constant, so the two must stay one
// value.
constexpr std::string_view ACCOUNT_FACEBOOK = Remapper::SOCIAL_LOGON;
constexpr std::string_view SOCIAL_PERMISSIONS = "email,publish_actions,user_friends,public_profile";

// Codes that aren't in the table become E_ERROR. E_CANCEL becomes E_OK, so a caller that must tell
// the two apart has to compare the text itself, as requestToken() does. A cancelled token request
// thus ends in failLogon() with E_OK as the last error.
StatusCode parseResultCode(std::string_view result) {
    static const std::map<std::string_view, StatusCode> STATUSES{
        {ResultCode::E_OK, StatusCode::E_OK},
        {ResultCode::E_CANCEL, StatusCode::E_OK},
        {ResultCode::E_MAINTENANCE, StatusCode::E_MAINTENANCE},
        {ResultCode::E_NEED_UPDATE, StatusCode::E_NEED_UPDATE},
        {ResultCode::E_INVALID_TOKEN, StatusCode::E_INVALID_TOKEN},
    };
    const auto found = STATUSES.find(result);
    return found == STATUSES.end() ? StatusCode::E_ERROR : found->second;
}

void logSocialAnswer(std::string_view operation, const SocialNetwork::LogIn& answer) {
    Logger::trace(concat("[LogonHandler] ", operation, "( success=", answer.success,
                         "; userCancelled=", answer.userCancelled, "; error=", answer.error.value_or("null"), " )"));
}

std::string methodNames(const MobileEnvironmentMethods::Table& methods) {
    Value::List names;
    for (const auto& [name, action] : methods)
        names.emplace_back(name);
    return Value(names).toText();
}

} // namespace

LogonHandler::LogonHandler(PhoneServices& services, const MobileOptions& options, LocalData& localData,
                           MobileEnvironmentMethods& methods)
    : m_services(services),
      m_options(options),
      m_localData(localData),
      m_methods(methods),
      m_webConnect(options.webConnectBaseUrl.value_or(""), Locale::localeName()),
      m_deviceId(services.deviceId, localData),
      m_remapper(methods, localData) {
    // The remapper can't reach the social network itself, so these observers act for it.
    // m_subscriptions is the last member and is therefore destroyed before the members that the
    // callbacks use; keep it last.
    m_subscriptions.push_back(m_remapper.facebookTokenRequested().addObserver([this] { onRemapTokenRequested(); }));
    m_subscriptions.push_back(m_remapper.facebookTokenRefused().addObserver([this] { m_services.social.logOut(); }));
    m_subscriptions.push_back(m_remapper.remapCompleted().addObserver([this] { onRemapCompleted(); }));
    m_subscriptions.push_back(
        services.browser.onStartAddress([this](std::string_view address) { onStartAddress(address); }));
}

// The stored token is passed as KEPT, so if the service finds it invalid, an automatic log-on
// follows instead of a failure.
void LogonHandler::startInitialize() {
    m_lastError = StatusCode::E_OK;
    if (m_clientInfo)
        announceLogon("unknown_id");
    else if (const auto token = m_localData.getClientApiTokenOrNull())
        requestLoginInfo(*token, TokenAge::KEPT);
    else
        m_authorizationRequired.dispatch();
}

void LogonHandler::startAutoLogon() {
    // A missing type, like any type other than the social one, leads to the device log-on.
    if (m_localData.getLogonTypeOrNull() == ACCOUNT_FACEBOOK)
        logOnSocially();
    else
        startDdlLogon();
}

void LogonHandler::startDdlLogon() {
    GoogleAnalyticsHandler::instance().trackEventTAG("APPLICATION", "LOGIN_DDL_STARTED");
    m_lastError = StatusCode::E_OK;
    requestToken({{"cmd", m_options.deviceLoginCommand.value_or("")}}, ACCOUNT_DDL);
}

void LogonHandler::startFacebookLogon() {
    // Ends the old social session, so that the player can choose another account. startAutoLogon()
    // skips this and goes on with the account in use.
    m_services.social.logOut();
    logOnSocially();
}

void LogonHandler::requestDeviceId(Subscription& held, std::function<void()> callback) {
    // The identifier itself isn't passed on. If it is available now, the callback runs before this
    // function returns.
    m_deviceId.request(held, [callback = std::move(callback)](const std::string&) { callback(); });
}

void LogonHandler::resetClientInfo() {
    // Both came from the same reply, so they are dropped together. The next startInitialize() then
    // has to ask the service again.
    m_clientInfo.reset();
    m_methods.clear();
}

bool LogonHandler::isLoggedIn() const {
    // Tells that a token is stored, not that the service still accepts it or that m_clientInfo is
    // filled.
    return m_localData.getClientApiTokenOrNull().has_value();
}

void LogonHandler::sendCommand(ValueMap command, IEnvironmentAction::Handler handler) {
    command.set("rev", m_options.tag.value_or(""));
    m_webConnect.perform(m_step, std::move(command), std::move(handler));
}

void LogonHandler::requestToken(ValueMap command, std::string_view accountType) {
    // `accountType` is a view that is kept until the reply comes, so callers must pass a constant
    // and not a temporary string.
    const auto onReply = [this, accountType](const Value& response, std::string_view result) {
        const std::string token = textIn(response["clientApiToken"]);
        // Logs out, so that the next attempt asks the player instead of sending the same token again.
        if (accountType == ACCOUNT_FACEBOOK && ResultCode::refusesSocialToken(result))
            m_services.social.logOut();
        // Compares the raw text, because parseResultCode() would let a cancelled request pass as a
        // success.
        if (result != ResultCode::E_OK || token.empty())
            return failLogon(parseResultCode(result));
        // The type is stored already here, but the token only when onLoginInfo() has accepted the
        // data that belongs to it.
        m_localData.setLogonType(std::string(accountType));
        requestLoginInfo(token, TokenAge::FRESH);
    };
    // The device identifier may come later, so the command waits inside the lambda. It can be
    // moved out there because the callback runs once.
    m_deviceId.request(m_step, [this, command = std::move(command), onReply](const std::string& device) mutable {
        command.set("device", device);
        sendCommand(command, onReply);
    });
}

void LogonHandler::requestLoginInfo(const std::string& token, TokenAge age) {
    sendCommand({{"cmd", "getClientApi"}, {"token", token}},
                [this, token, age](const Value& response, std::string_view result) {
                    // Taken before the result is checked, so a failed reply replaces the list as
                    // well.
                    m_botAvatars = textsIn(response.at("env.botAvatars"));
                    // TokenAge prevents an endless loop. A KEPT token answered with
                    // E_INVALID_TOKEN leads to startAutoLogon(), which gets a FRESH one; if that
                    // is refused too, failLogon() ends the chain.
                    const StatusCode status = parseResultCode(result);
                    if (status == StatusCode::E_OK)
                        onLoginInfo(token, response);
                    else if (status == StatusCode::E_INVALID_TOKEN && age == TokenAge::KEPT)
                        startAutoLogon();
                    else
                        failLogon(status);
                });
}

void LogonHandler::onLoginInfo(const std::string& token, const Value& response) {
    // Read before the checks, so that the error message below can list the method names.
    MobileEnvironmentMethods::Table methods = readMethods(response["api"]);
    const Value& user = response["user"];
    const Value& swfUrl = response.at("env.swfUrl");
    // "https:" is put in front, so the service's address has to come without a scheme. The text
    // "null" can reach only the error message, because a missing swfUrl fails the check below.
    ClientInfo info{{InetAddr::safeConvert(textIn(user["host"]), textIn(user["port"]), {}), textIn(user["token"])},
                    EnvironmentUserInfo(user),
                    swfUrl.isNone() ? "null" : concat("https:", PathUtils::getParent(swfUrl.toText()), "/")};
    const auto& [addr, loginToken] = info.connectionParams;
    // Nothing has been stored up to here, so a refused reply leaves the earlier token, client
    // information and methods as they were. The message leaves out the login token and shows just
    // the address.
    if (!addr.isValid() || loginToken.empty() || swfUrl.isNone()) {
        Logger::error(concat("[LogonHandler][requestLoginInfo] conprms=", addr.host, ":", addr.port,
                             " user=", userIdToString(info.user.id), "weburl=", info.webBaseUrl,
                             " methods=", methodNames(methods)));
        return failLogon(StatusCode::E_LOGON_ERROR);
    }
    // From here on the log-on counts as successful. The token, the information and the methods are
    // all set before the signal is fired, since its observers read them.
    m_localData.setClientApiToken(token);
    m_clientInfo = std::move(info);
    m_methods.update(std::move(methods));
    announceLogon("");
}

MobileEnvironmentMethods::Table LogonHandler::readMethods(const Value& api) const {
    MobileEnvironmentMethods::Table methods;
    // An entry that can't be parsed is reported and left out, and the log-on goes on without it.
    // Users of the table must therefore expect a method to be absent, as the remapper does.
    for (const auto& [name, entry] : api.map()) {
        if (auto action = EnvironmentActionsFactory::tryParse(name, entry["method"], m_services.browser))
            methods.emplace(name, std::move(action));
        else
            ErrorHandler::nonFatalError({.message = "Failed to parse API method"}, name, true);
    }
    return methods;
}

void LogonHandler::announceLogon(std::string_view labelWithoutId) {
    // m_clientInfo must be filled here; both callers see to that. The label is used only if the
    // user's identifier couldn't be read.
    const auto& id = m_clientInfo->user.id;
    GoogleAnalyticsHandler::instance().trackEventTAG("PLAYER", "LOGIN_SUCCESS", id ? userIdToHex(*id) : labelWithoutId);
    m_loggedIn.dispatch();
}

void LogonHandler::failLogon(StatusCode status) {
    Logger::warning(concat("[LogonHandler][failLogon] ", static_cast<int>(status)));
    GoogleAnalyticsHandler::instance().trackEventTAG("PLAYER", "LOGIN_FAILED");
    // Set before the signal, so that observers find the reason in lastError().
    m_lastError = status;
    m_logonFailed.dispatch();
}

void LogonHandler::logOnSocially() {
    GoogleAnalyticsHandler::instance().trackEventTAG("APPLICATION", "LOGIN_FACEBOOK_STARTED");
    m_lastError = StatusCode::E_OK;
    // Replaces whatever step was running, so a late answer to an earlier log-on can't interfere.
    m_step = m_services.social.logIn(SOCIAL_PERMISSIONS,
                                     [this](const SocialNetwork::LogIn& answer) { onFacebookLogon(answer); });
}

void LogonHandler::onFacebookLogon(const SocialNetwork::LogIn& answer) {
    logSocialAnswer("onFacebookLogon", answer);
    if (answer.success) {
        requestToken({{"cmd", "facebookTokenLogin"}, {"token", m_services.social.accessToken().value_or("")}},
                     ACCOUNT_FACEBOOK);
    } else if (answer.userCancelled) {
        // Forgets the social type, so the next automatic log-on uses the device. startInitialize()
        // then either goes on with what is still stored or asks for authorization.
        m_localData.setLogonType(std::nullopt);
        startInitialize();
    } else {
        failLogon(StatusCode::E_FACEBOOK);
    }
}

void LogonHandler::onRemapTokenRequested() {
    // A social session that is still open serves the remapper at once, without asking the player.
    if (const auto token = m_services.social.accessToken())
        return m_remapper.consumeFacebookToken(*token);
    m_lastError = StatusCode::E_OK;
    m_services.social.logOut();
    m_remapLogIn = m_services.social.logIn(SOCIAL_PERMISSIONS,
                                           [this](const SocialNetwork::LogIn& answer) { onFacebookRemap(answer); });
}

// Each outcome is handed to the remapper and none to failLogon(), so a failed remap doesn't count
// as a failed log-on.
void LogonHandler::onFacebookRemap(const SocialNetwork::LogIn& answer) {
    logSocialAnswer("onFacebookRemap", answer);
    if (answer.success)
        m_remapper.consumeFacebookToken(m_services.social.accessToken().value_or(""));
    else if (answer.userCancelled)
        m_remapper.cancel();
    else
        m_remapper.fail(EvRemapError::ERROR_FACEBOOK);
}

void LogonHandler::onRemapCompleted() {
    // The stored token was issued before the remap, so it is dropped, and the type makes the next
    // automatic log-on use the social account. m_clientInfo stays until resetClientInfo(); before
    // that, startInitialize() would just announce the old results again.
    m_localData.setClientApiToken(std::nullopt);
    m_localData.setLogonType(std::string(ACCOUNT_FACEBOOK));
}

void LogonHandler::onStartAddress(std::string_view address) {
    const bool isFirst = !std::exchange(m_invokeReceived, true);
    const bool isSocial = SocialNetwork::isAnswerAddress(address);
    // Kept in a variable, because handling the answer can end the remap and clear the flag, while
    // the branches below must still know whose answer it was.
    const bool isForRemap = isSocial && m_remapper.isFacebookTokenRequested();
    if (isForRemap)
        m_remapLogIn = m_services.social.takeAnswerAddress(
            address, [this](const SocialNetwork::LogIn& answer) { onFacebookRemap(answer); });

    // This chain also runs after an answer for the remapper. If that was the first address, the
    // last branch still starts the normal log-on beside the remap.
    if (m_options.responsePrefix() && address.find(*m_options.callbackScheme) != std::string_view::npos) {
        // Only called to log an invalid address. Every callback has the same meaning.
        m_options.tryParseAppCallbackUrl(address);
        reapplySavedToken();
    } else if (isSocial && !isForRemap) {
        m_step = m_services.social.takeAnswerAddress(
            address, [this](const SocialNetwork::LogIn& answer) { onFacebookLogon(answer); });
    } else if (isFirst) {
        // An ordinary start. Later addresses that match none of the cases above change nothing.
        reapplySavedToken();
    }
}

void LogonHandler::reapplySavedToken() {
    // The token is tested before startInitialize(), which would otherwise announce a remaining
    // m_clientInfo even though the token has been removed, as after a remap.
    if (isLoggedIn())
        startInitialize();
    else
        m_authorizationRequired.dispatch();
}

} // namespace quintfell
