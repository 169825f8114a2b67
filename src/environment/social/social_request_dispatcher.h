#pragma once

#include "core/events/pending_calls.h"
#include "core/events/signal.h"
#include "environment/social/social_request_recipient.h"

#include <map>
#include <set>

namespace quintfell {

class MobileEnvironmentMethods;
class SocialNetwork;

// Sends invitations and gifts to friends. For each type of request, the web service gives the list of possible
// recipients. The dialog of the social network sends the requests, and the web service is then told who has got one.
class SocialRequestDispatcher {
public:
    static constexpr std::int64_t UPDATE_PERIOD = 600'000; // milliseconds
    static constexpr std::size_t MAX_CHUNK_SIZE = 50;      // the most recipients for one dialog

    SocialRequestDispatcher(SocialNetwork& network, const MobileEnvironmentMethods& methods)
        : m_network(network), m_methods(methods) {}

    bool isAvailable() const;

    // Asks for the recipients, unless that has been done recently.
    void touchRecipients(std::string_view type);
    void debug_refreshRecipients(std::string_view type) { refreshRecipients(type); }
    bool isRefreshingRecipients(std::string_view type) const;

    // Drops all lists, also one that is being loaded. The next touch loads them again. Call this at a new log-in,
    // because the account may be another one.
    void forgetAccount();

    // Returns null until the list has been loaded. Friends who were sent a request are missing in the list until the
    // next refresh.
    const Recipients* findRecipients(std::string_view type) const;
    IObservable& listChanged(std::string_view type) { return stateOf(type).listChanged; }

    void send(std::string_view type, Recipients recipients);
    bool recipientIsPending(std::string_view type, const RecipientPtr& recipient) const;
    IObservable& pendingsChanged(std::string_view type) { return stateOf(type).pendingsChanged; }

private:
    struct TypeState {
        std::optional<Recipients> recipients;
        std::multiset<RecipientPtr> pending; // contains a friend once for each running request
        std::int64_t timestamp = 0;          // the time of the last refresh
        SignalAsync listChanged;
        SignalAsync pendingsChanged;
        Subscription refresh;
    };

    // A request to several friends, which may need several dialogs.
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
