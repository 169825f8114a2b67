#pragma once

#include "core/events/signal.h"
#include "core/serialization/value.h"
#include "environment/environment_events.h"
#include "environment/life_cycle.h"
#include "environment/logon/connection_params.h"
#include "environment/settings/local_data.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

class AnalyticsEvent;
class LogonHandler;
class MobileEnvironmentMethods;
class Payments;
class PushNotificationsService;
class Remapper;
class Socials;
struct ConnectionSettings;
struct MobileOptions;
struct PhoneServices;

struct EnvironmentSettings {
    std::string installFolder; // the folder with the options files
    std::string clientRootUrl; // the place of the packs: a folder or a web address
    ValueMap options;          // override those of the files
};

// Connects the game with the device and with outside services: options, log-on, reports, the shop and the social
// network. The log-on begins when the device reports why the program was started. EvEnviromentInitComplete is posted at
// the end of each log-on.
class Environment {
public:
    // The services and playerInfo must outlive the environment. The Locale must have been chosen before.
    Environment(const EnvironmentSettings& settings, PhoneServices& services, LocalStorage& playerInfo);
    Environment(const Environment&) = delete;
    Environment& operator=(const Environment&) = delete;
    ~Environment();

    bool useExpansion() const;
    bool showStats() const;
    std::string quickLoginPrefix() const; // for the console; empty if the options don't contain one
    const std::optional<std::string>& logsUploadUrlOrNull() const;
    const std::vector<std::string>& locales() const { return m_locales; }
    const std::string& clientRootUrl() const { return m_clientRootUrl; } // ends in "/"

    // Returns the game server's key and mask from the options. If these have no key, uses the one that a server on this
    // device has stored. Throws DataError if there is no valid key, or if the options have a key but no mask.
    ConnectionSettings connectionSettings(const LocalStorage& localServer) const;

    // Logs on with the stored token. If the results of the last log-on are still there, only posts the success again. A
    // missing token counts as a success too, and startAutoLogon() must then get one.
    void startInitialize();
    void startAutoLogon();
    void startDdlLogon();
    void startFacebookLogon();

    // Drops the results of the last log-on, but keeps the token, and posts EvStartWebConnect.
    void relogon();

    // Calls back once when the device has an identifier. If it has one already, calls back within this call.
    void requestDeviceId(Subscription& held, std::function<void()> callback);

    bool isLoggedIn() const; // true if a token is stored, also before the log-on and after a failed one
    const ConnectionParams* connectionParamsOrNull() const;
    const std::vector<std::string>& botAvatars() const;
    std::string makeAbsoluteWebUrl(std::string_view path) const;

    // True if the methods of the web service are known. Calling a method that it doesn't offer does nothing.
    bool isApiReady() const;
    IObservable& apiChanged();
    bool canSendWebReport() const;
    bool canSendBackendReport() const;
    bool canSendGMAEvent() const;
    bool canReloadGame() const;
    void sendWebReport(std::string_view text) const;
    void sendBackendReport(std::string_view event, std::string_view details, const InetAddr& address) const;
    void sendGMAEvent(const AnalyticsEvent& event) const;
    void reloadGame() const;

    void showAppStore() const;
    std::string makeReport() const;

    LocalData& localData() { return m_localData; }
    LifeCycle& lifeCycle() { return m_lifeCycle; }
    Payments& payments() { return *m_payments; }
    Socials& socials() { return *m_socials; }
    Remapper& remapper();

private:
    void observeLogon();

    PhoneServices& m_services;
    std::unique_ptr<const MobileOptions> m_options;
    std::string m_clientRootUrl;
    std::vector<std::string> m_locales;
    LocalData m_localData;
    std::unique_ptr<MobileEnvironmentMethods> m_methods;
    std::unique_ptr<LogonHandler> m_logon;
    std::unique_ptr<PushNotificationsService> m_push;
    std::unique_ptr<Payments> m_payments;
    std::unique_ptr<Socials> m_socials;
    LifeCycle m_lifeCycle;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
