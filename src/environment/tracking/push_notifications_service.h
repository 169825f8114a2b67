#pragma once

#include "core/events/subscription.h"

#include <string>

namespace quintfell {

class MobileEnvironmentMethods;
class PushExtension;

// Registers the device for push notifications and passes its token to the web service. A token that arrives before the
// log-on is dropped. So the service is started again after each log-on.
class PushNotificationsService {
public:
    PushNotificationsService(PushExtension& push, const MobileEnvironmentMethods& methods);

    void init();

private:
    void onToken(const std::string& token);
    void onRefused();

    PushExtension& m_push;
    const MobileEnvironmentMethods& m_methods;
    Subscription m_token;
    Subscription m_refusal;
    Subscription m_inForeground;
    Subscription m_inBackground;
};

} // namespace quintfell
