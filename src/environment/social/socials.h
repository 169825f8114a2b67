#pragma once

#include "environment/social/social_request_dispatcher.h"

namespace quintfell {

// The player's actions on the social network: requests to friends, and stories, whose text comes from the web service.
class Socials {
public:
    Socials(SocialNetwork& network, const MobileEnvironmentMethods& methods)
        : m_network(network), m_methods(methods), m_requests(network, methods) {}

    SocialRequestDispatcher& requests() { return m_requests; }

    bool canShare() const;

    // Shares a story. The substitutions replace its placeholders, as in {"{place}", 3}.
    void share(const std::string& entityId, const ValueMap& substitutions);

private:
    void onDescription(const std::string& entityId, const Value& response, std::string_view result);

    SocialNetwork& m_network;
    const MobileEnvironmentMethods& m_methods;
    SocialRequestDispatcher m_requests;
    PendingCalls m_calls;
};

} // namespace quintfell
