#pragma once

#include "environment/logon/connection_params.h"
#include "environment/logon/device_id_request.h"
#include "environment/logon/remapper.h"
#include "environment/web/mobile_environment_methods.h"
#include "platform/services/social_network.h"

#include <optional>
#include <string>
#include <vector>

namespace quintfell {

struct MobileOptions;
struct PhoneServices;

// Logs on at the web service. It gets a token for the device or for the player's social account and stores it. With the
// token it gets the address of the game server and the table of web methods. Only one log-on runs at a time; a new one
// replaces the last.
class LogonHandler {
public:
    // The results of a successful log-on.
    struct ClientInfo {
        ConnectionParams connectionParams;
        EnvironmentUserInfo user;
        std::string webBaseUrl; // ends in "/"
    };

    LogonHandler(PhoneServices& services, const MobileOptions& options, LocalData& localData,
                 MobileEnvironmentMethods& methods);

    // Logs on with the stored token. If the results of the last log-on are still there, only fires loggedIn() again.
    // Without a token, fires authorizationRequired().
    void startInitialize();

    // These first ask for a new token: with the kind of account that was used last, with the device, or with a newly
    // chosen social account.
    void startAutoLogon();
    void startDdlLogon();
    void startFacebookLogon();

    void requestDeviceId(Subscription& held, std::function<void()> callback);

    // Drops the results of the last log-on, but keeps the token.
    void resetClientInfo();

    bool isLoggedIn() const;
    const std::optional<ClientInfo>& clientInfo() const { return m_clientInfo; }
    const std::vector<std::string>& botAvatars() const { return m_botAvatars; }
    StatusCode lastError() const { return m_lastError; }

    // True once the device has reported why the program was started.
    bool invokeReceived() const { return m_invokeReceived; }

    Remapper& remapper() { return m_remapper; }

    // The three possible results of a log-on. The signals fire from the events queue.
    IObservable& loggedIn() { return m_loggedIn; }
    IObservable& logonFailed() { return m_logonFailed; }
    IObservable& authorizationRequired() { return m_authorizationRequired; }

private:
    enum class TokenAge { KEPT, FRESH };

    void sendCommand(ValueMap command, IEnvironmentAction::Handler handler);
    void requestToken(ValueMap command, std::string_view accountType);
    void requestLoginInfo(const std::string& token, TokenAge age);
    void onLoginInfo(const std::string& token, const Value& response);
    MobileEnvironmentMethods::Table readMethods(const Value& api) const;
    void announceLogon(std::string_view labelWithoutId);
    void failLogon(StatusCode status);

    void logOnSocially();
    void onFacebookLogon(const SocialNetwork::LogIn& answer);
    void onRemapTokenRequested();
    void onFacebookRemap(const SocialNetwork::LogIn& answer);
    void onRemapCompleted();

    void onStartAddress(std::string_view address);
    void reapplySavedToken();

    PhoneServices& m_services;
    const MobileOptions& m_options;
    LocalData& m_localData;
    MobileEnvironmentMethods& m_methods;
    EnvironmentActionRequest m_webConnect;
    DeviceIdRequest m_deviceId;
    Remapper m_remapper;
    std::optional<ClientInfo> m_clientInfo;
    std::vector<std::string> m_botAvatars;
    StatusCode m_lastError = StatusCode::E_OK;
    bool m_invokeReceived = false;
    SignalAsync m_loggedIn;
    SignalAsync m_logonFailed;
    SignalAsync m_authorizationRequired;
    Subscription m_step; // the current step of the running log-on
    Subscription m_remapLogIn;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
