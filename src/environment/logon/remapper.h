#pragma once

#include "core/events/pending_calls.h"
#include "core/events/signal.h"
#include "environment/environment_events.h"
#include "environment/logon/environment_user_info.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

class LocalData;
class MobileEnvironmentMethods;
class Promise;

// The social network has accepted the player, so the transaction can be created.
struct EvRemapReady final : EnvironmentEvent<EvRemapReady> {};

struct EvRemapComplete final : EnvironmentEvent<EvRemapComplete> {};
struct EvRemapCanceled final : EnvironmentEvent<EvRemapCanceled> {};

struct EvRemapError final : EnvironmentEvent<EvRemapError> {
    static constexpr std::string_view ERROR_API = "api";
    static constexpr std::string_view ERROR_NO_ACTION = "no_action";
    static constexpr std::string_view ERROR_NO_FB_TOKEN = "no_fb_token";
    static constexpr std::string_view ERROR_FACEBOOK = "facebook";

    explicit EvRemapError(std::string_view error) : error(error) {}

    std::string error;
};

// Connects a player with a device account to an account of the social network. Both accounts may have a profile
// already. So the web service opens a transaction with a list of them, and the player chooses one. This class has no
// windows; it posts events.
class Remapper {
public:
    static constexpr std::int32_t VALUABLE_PROFILE_MIN_LEVEL = 2;

    // The type of a log-on with a social account.
    static constexpr std::string_view SOCIAL_LOGON = "facebook";

    Remapper(const MobileEnvironmentMethods& methods, LocalData& localData)
        : m_methods(methods), m_localData(localData) {}

    // True if the player already uses an account of the social network.
    bool isLinked() const;

    bool isAvailable() const;
    void initiateTransaction();
    void cancel();

    bool isReady() const;

    // Creates the transaction and resolves the promise with "E_OK" or "E_ERROR", if it still exists then.
    void createTransaction(std::weak_ptr<Promise> promise);

    // Chooses a profile by its index among all profiles. Does nothing while an earlier choice is being processed.
    void completeTransaction(std::int32_t index);

    // The error code of the last attempt. Cleared by the next one.
    const std::optional<std::string>& lastErrorOrNull() const { return m_lastError; }
    bool hasOpenedTransaction() const { return m_transactionId.has_value(); }
    const std::vector<EnvironmentUserInfo>& transactionAllProfiles() const { return m_allProfiles; }

    // The profiles that are too valuable to lose. The pointers are valid until the transaction changes.
    const std::vector<const EnvironmentUserInfo*>& transactionValuableProfiles() const { return m_valuableProfiles; }
    IObservable& transactionChanged() { return m_transactionChanged; }

    // Used by the log-on handler, which talks to the social network.
    bool isFacebookTokenRequested() const;
    IObservable& facebookTokenRequested() { return m_facebookTokenRequested; }
    IObservable& facebookTokenRefused() { return m_facebookTokenRefused; }
    IObservable& remapCompleted() { return m_remapCompleted; }
    void consumeFacebookToken(std::string token);
    void fail(std::string_view error);

private:
    bool openTransaction(const Value& response, std::string_view result);
    void onCompleted(std::string_view result);
    void refuse(std::string_view warning, std::string_view error);
    void end(std::optional<std::string> error);
    void clearTransaction();

    const MobileEnvironmentMethods& m_methods;
    LocalData& m_localData;
    std::optional<std::string> m_transactionId;
    std::optional<std::string> m_lastError;
    std::optional<std::string> m_facebookToken;
    std::vector<EnvironmentUserInfo> m_allProfiles;
    std::vector<const EnvironmentUserInfo*> m_valuableProfiles;
    Signal m_facebookTokenRequested;
    Signal m_facebookTokenRefused;
    Signal m_remapCompleted;
    SignalAsync m_transactionChanged;
    PendingCalls m_creations;
    Subscription m_completion;
};

} // namespace quintfell
