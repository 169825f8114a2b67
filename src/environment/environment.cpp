/*
 * Builds the options, the log-on and the push, shop and social parts, and passes calls on to them.
 * The constructor attaches observers to the log-on and then starts the services with values from
 * the options. Outcomes of a log-on come back as signals, which are turned into the event
 * EvEnviromentInitComplete. Web addresses and connection parameters are taken from the results
 * that the log-on handler keeps. Reports go out through one table of web methods, which is shared
 * with the log-on, push, shop and social parts.
 */
#include "environment/environment.h"

#include "core/logger/logger.h"
#include "core/reports/analytics_event.h"
#include "core/serialization/byte_reader.h"
#include "core/text/joined.h"
#include "core/text/string_utils.h"
#include "environment/logon/logon_handler.h"
#include "environment/settings/compile_info.h"
#include "environment/settings/locale.h"
#include "environment/settings/mobile_options.h"
#include "environment/shop/payments.h"
#include "environment/social/socials.h"
#include "environment/tracking/google_analytics_handler.h"
#include "environment/tracking/push_notifications_service.h"
#include "network/connection_settings.h"
#include "platform/services/phone_services.h"

namespace quintfell {

namespace {

using Methods = MobileEnvironmentMethods;

std::unique_ptr<const MobileOptions> readOptions(const EnvironmentSettings& settings) {
    auto options = std::make_unique<MobileOptions>();
    options->mergeFiles(settings.installFolder, {"options-android.json", "options-override-android.json"});
    options->mergeData(settings.options);
    Logger::trace(options->makeReport());
    return options;
}

std::vector<std::string> resourceLocales(const MobileOptions& options) {
    std::vector<std::string> locales = Locale::LIST();
    // Ensures that there is a locale before the extra ones: an empty list with the extra locale
    // "x" gives dev, x, mobile, common.
    if (locales.empty())
        locales.emplace_back("dev");
    locales.insert(locales.end(), options.extraLocales.begin(), options.extraLocales.end());
    locales.insert(locales.end(), {"mobile", "common"});
    return locales;
}

void postInitComplete(bool success, StatusCode status) {
    postEvent<EvEnviromentInitComplete>(success, status);
}

} // namespace

// The order of the members matters: the options are read before the locales and the log-on use
// them, and m_methods exists before the parts that take a reference to it. m_subscriptions is
// declared last and so is destroyed first, which ends the observers before the objects that they
// use.
Environment::Environment(const EnvironmentSettings& settings, PhoneServices& services, LocalStorage& playerInfo)
    : m_services(services),
      m_options(readOptions(settings)),
      m_clientRootUrl(settings.clientRootUrl + (settings.clientRootUrl.ends_with('/') ? "" : "/")),
      m_locales(resourceLocales(*m_options)),
      m_localData(playerInfo),
      m_methods(std::make_unique<Methods>()),
      m_logon(std::make_unique<LogonHandler>(services, *m_options, m_localData, *m_methods)),
      m_push(std::make_unique<PushNotificationsService>(services.push, *m_methods)),
      m_payments(std::make_unique<Payments>(services.store, *m_methods)),
      m_socials(std::make_unique<Socials>(services.social, *m_methods)),
      m_lifeCycle(services.system, services.publisher) {
    Logger::debug("[EnvironmentBase] clientRootUrl=" + m_clientRootUrl);
    observeLogon();
    // A service is started even if its option is missing, with an empty text instead. Only the
    // attribution is left out without its token.
    services.store.start(m_options->googlePlayKey.value_or(""));
    services.social.start(m_options->facebookAppID.value_or(""));
    services.social.reportActive();
    m_subscriptions.push_back(m_lifeCycle.activated().addObserver([&services] { services.social.reportActive(); }));
    services.expansion.setSource(m_options->expansionUrl.value_or(""));
    if (m_options->adjustAppToken)
        services.attribution.add(m_options->adjustUseSandbox ? "start sandbox" : "start production");
    // Runs again after each log-in, so init() has to bear repeated calls.
    m_push->init();
}

// Must stay in this file, where the classes that the header only declares are complete, as
// unique_ptr needs that to delete them.
Environment::~Environment() = default;

// Each of the three outcomes posts EvEnviromentInitComplete. A required authorization counts as a
// success, so a receiver can't conclude from the success that there are connection parameters.
void Environment::observeLogon() {
    m_subscriptions.push_back(m_logon->loggedIn().addObserver([this] {
        Logger::trace("[Environment] onLoggedIn()");
        GoogleAnalyticsHandler::instance().trackLogin();
        postInitComplete(true, StatusCode::E_OK);
        m_push->init();
    }));
    m_subscriptions.push_back(m_logon->authorizationRequired().addObserver([] {
        Logger::trace("[Environment] onAuthorizationRequired()");
        postInitComplete(true, StatusCode::E_OK);
    }));
    m_subscriptions.push_back(m_logon->logonFailed().addObserver([this] {
        Logger::warning("[Environment] onLogonFailed()");
        postInitComplete(false, m_logon->lastError());
    }));
}

bool Environment::useExpansion() const {
    return m_options->useExpansion;
}

bool Environment::showStats() const {
    return m_options->showStats;
}

std::string Environment::quickLoginPrefix() const {
    return m_options->quickLoginPrefix.value_or("");
}

const std::optional<std::string>& Environment::logsUploadUrlOrNull() const {
    return m_options->logsUploadUrl;
}

ConnectionSettings Environment::connectionSettings(const LocalStorage& localServer) const {
    if (!m_options->serverPublicKey)
        return ConnectionSettings::read(localServer);
    // A key without a mask is an error in the options and doesn't fall back to the stored
    // settings.
    if (!m_options->frameCheckMask)
        throw DataError("the option SERVER_PUBLIC_KEY needs FRAME_CHECK_MASK beside it");
    const auto mask = static_cast<std::uint32_t>(StringUtils::safeParseInt(*m_options->frameCheckMask, 0));
    return {.server = {RsaKey::fromModulus(*m_options->serverPublicKey), mask}};
}

void Environment::startInitialize() {
    Logger::trace("[Environment] startInitialize()");
    m_logon->startInitialize();
}

void Environment::startAutoLogon() {
    m_logon->startAutoLogon();
}

void Environment::startDdlLogon() {
    Logger::trace("[Environment] startDdlLogon()");
    m_logon->startDdlLogon();
}

void Environment::startFacebookLogon() {
    Logger::trace("[Environment] startFacebookLogon()");
    m_logon->startFacebookLogon();
}

void Environment::relogon() {
    Logger::trace("[Environment] relogon()");
    // The results are dropped before the event goes out. Otherwise a receiver that calls
    // startInitialize() would find them and only get the old success again.
    m_logon->resetClientInfo();
    postEvent<EvStartWebConnect>(true);
}

void Environment::requestDeviceId(Subscription& held, std::function<void()> callback) {
    Logger::trace("[Environment] requestDeviceId()");
    m_logon->requestDeviceId(held, std::move(callback));
}

bool Environment::isLoggedIn() const {
    return m_logon->isLoggedIn();
}

// Null while there are no results of a log-on. The pointer leads into the log-on handler's data,
// so don't keep it beyond a relogon(), which drops them.
const ConnectionParams* Environment::connectionParamsOrNull() const {
    const auto& info = m_logon->clientInfo();
    return info ? &info->connectionParams : nullptr;
}

const std::vector<std::string>& Environment::botAvatars() const {
    return m_logon->botAvatars();
}

// Joins without adding a slash, so the base or the path must bring it. Without the results of a
// log-on it gives the word "undefined" rather than an empty text, so a test for emptiness doesn't
// detect this case.
std::string Environment::makeAbsoluteWebUrl(std::string_view path) const {
    if (const auto& info = m_logon->clientInfo())
        return concat(info->webBaseUrl, path);
    Logger::error("[Environment][makeAbsoluteWebUrl] webBaseUrl undefined");
    return "undefined";
}

bool Environment::isApiReady() const {
    return m_methods->isReady();
}

IObservable& Environment::apiChanged() {
    return m_methods->changed();
}

// This query and the three below name the same methods as the matching send and reload calls.
// Change both sides together.
bool Environment::canSendWebReport() const {
    return m_methods->canCall(Methods::UtilSendWebReport);
}

bool Environment::canSendBackendReport() const {
    return m_methods->canCall(Methods::UtilSendBackendUserReport);
}

bool Environment::canSendGMAEvent() const {
    return m_methods->canCall(Methods::UtilRegisterEvent);
}

bool Environment::canReloadGame() const {
    Logger::trace("[Environment] canReloadGame()");
    return m_methods->canCall(Methods::UtilRestartClient);
}

void Environment::sendWebReport(std::string_view text) const {
    m_methods->send(Methods::UtilSendWebReport, ValueMap{{"message", text}});
}

void Environment::sendBackendReport(std::string_view event, std::string_view details, const InetAddr& address) const {
    m_methods->send(Methods::UtilSendBackendUserReport,
                    ValueMap{{"event", event}, {"address", address.toString()}, {"details", details}});
}

void Environment::sendGMAEvent(const AnalyticsEvent& event) const {
    // The method takes a list of events, so the single event is wrapped in one.
    m_methods->send(Methods::UtilRegisterEvent, ValueMap{{"events", Value::List{event.data()}}});
}

void Environment::reloadGame() const {
    Logger::trace("[Environment] reloadGame()");
    m_methods->send(Methods::UtilRestartClient,
                    ValueMap{{"callback", m_options->buildAppCallback(Methods::UtilRestartClient)}});
}

void Environment::showAppStore() const {
    Logger::trace("[Environment] showAppStore()");
    m_services.browser.openTrusted(m_options->appStoreUrl.value_or(""), "_quintfell");
}

// Works before a log-on too, and then writes a null mark in place of the server's address.
std::string Environment::makeReport() const {
    const ConnectionParams* params = connectionParamsOrNull();
    return concat("REPORT:\nclientRootUrl=", m_clientRootUrl,
                  "\nserverAddr=", params ? params->addr.toString() : "<null>", "\nlocales=", joined(m_locales, ", "),
                  "\nclientRevisionString=", CompileInfo::instance().revision,
                  "\nclientTag=", CompileInfo::instance().tag);
}

Remapper& Environment::remapper() {
    return m_logon->remapper();
}

} // namespace quintfell
