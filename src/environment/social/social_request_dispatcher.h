#pragma once

#include "core/events/pending_calls.h"
#include "core/events/signal.h"
#include "environment/social/social_request_recipient.h"

#include <map>
#include <set>

namespace quintfell {

class MobileEnvironmentMethods;
class SocialNetwork;

// Sends invitations and gifts to friends. For each type of request the web service says who may get one, the social
// network's dialog sends them, and the web service is told who was reached.
class SocialRequestDispatcher {
public:
    static constexpr std::int64_t UPDATE_PERIOD = 600'000;
    static constexpr std::size_t MAX_CHUNK_SIZE = 50; // what one dialog takes

    SocialRequestDispatcher(SocialNetwork& network, const MobileEnvironmentMethods& methods)
        : m_network(network), m_methods(methods) {}

    bool isAvailable() const;

    // Asks for the recipients, unless that was done within the period.
    void touchRecipients(std::string_view type);
    void debug_refreshRecipients(std::string_view type) { refreshRecipients(type); }
    bool isRefreshingRecipients(std::string_view type) const;

    // For a new log-in, whose account may be another: the lists go, also one that is on its way, and the next touch
    // asks again.
    void forgetAccount();

    // None until a refresh has succeeded. Those who were sent a request leave the list until the next one.
    const Recipients* findRecipients(std::string_view type) const;
    IObservable& listChanged(std::string_view type) { return stateOf(type).listChanged; }

    void send(std::string_view type, Recipients recipients);
    bool recipientIsPending(std::string_view type, const RecipientPtr& recipient) const;
    IObservable& pendingsChanged(std::string_view type) { return stateOf(type).pendingsChanged; }

private:
    struct TypeState {
        std::optional<Recipients> recipients;
        std::multiset<RecipientPtr> pending; // once for each send that is out
        std::int64_t timestamp = 0;          // of the last touch that refreshed
        SignalAsync listChanged;
        SignalAsync pendingsChanged;
        Subscription refresh;
    };

    // One send, on its way through the dialogs.
    struct Sending {
        std::string type;
        std::string message;
        Recipients handled;
        Recipients rest;
        Value::List repliedIds;
    };

    TypeState& stateOf(std::string_view type) { return m_types[std::string(type)]; }
    const TypeState* findState(std::string_view type) const;
    void refreshRecipients(std::string_view type);
    void sendNextChunk(Sending sending);
    void finishSending(const Sending& sending, std::string_view status);
    void markFinished(const Sending& sending);
    void completeRequest(const Sending& sending);

    SocialNetwork& m_network;
    const MobileEnvironmentMethods& m_methods;
    std::map<std::string, TypeState, std::less<>> m_types;
    PendingCalls m_calls;
};

} // namespace quintfell
