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

// The social network has let the player in: the transaction can be created.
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

// Ties a player who plays under a device account to an account of the social network. Both may have a profile already,
// so the web service opens a transaction that lists them, and one is chosen. It shows nothing: its events tell.
class Remapper {
public:
    static constexpr std::int32_t VALUABLE_PROFILE_MIN_LEVEL = 2;
    static constexpr std::string_view SOCIAL_LOGON = "facebook"; // a type of log-on

    Remapper(const MobileEnvironmentMethods& methods, LocalData& localData)
        : m_methods(methods), m_localData(localData) {}

    // Whether the player already plays under an account of the social network.
    bool isLinked() const;

    bool isAvailable() const;
    void initiateTransaction();
    void cancel();

    bool isReady() const;

    // Resolves the promise with "E_OK" or "E_ERROR", unless its owner has let it go by then.
    void createTransaction(std::weak_ptr<Promise> promise);

    // With a profile's index among all. It is ignored while a completion is out.
    void completeTransaction(std::int32_t index);

    // The word of the last failure, until the next try.
    const std::optional<std::string>& lastErrorOrNull() const { return m_lastError; }
    bool hasOpenedTransaction() const { return m_transactionId.has_value(); }
    const std::vector<EnvironmentUserInfo>& transactionAllProfiles() const { return m_allProfiles; }

    // Those that would be a pity to lose. They point into the list of all, and hold until the transaction changes.
    const std::vector<const EnvironmentUserInfo*>& transactionValuableProfiles() const { return m_valuableProfiles; }
    IObservable& transactionChanged() { return m_transactionChanged; }

    // For the log-on handler, which deals with the social network.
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
