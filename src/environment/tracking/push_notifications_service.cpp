/*
 * Fetches a push token, sends it to the web service and reacts to a refusal. Control goes round in
 * a circle: init waits for a token, onToken sends it and starts to listen for a refusal, and
 * onRefused calls init again. At each turn the subscription that has just fired is ended first.
 */
#include "environment/tracking/push_notifications_service.h"

#include "core/logger/logger.h"
#include "environment/web/mobile_environment_methods.h"
#include "platform/services/push_extension.h"

namespace quintfell {

PushNotificationsService::PushNotificationsService(PushExtension& push, const MobileEnvironmentMethods& methods)
    : m_push(push),
      m_methods(methods),
      m_inForeground(push.receivedInForeground.addObserver(
          [] { Logger::trace("[PushNotificationService] onNotificationReceivedInForeground()"); })),
      m_inBackground(push.receivedInBackground.addObserver(
          [] { Logger::trace("[PushNotificationService] onNotificationReceivedInBackground()"); })) {}

void PushNotificationsService::init() {
    if (!m_push.isSupported())
        return;
    // Subscribes before registering, so that a token delivered during the registration isn't
    // missed.
    m_token = m_push.onToken([this](const std::string& token) { onToken(token); });
    m_push.registerDevice();
}

void PushNotificationsService::onToken(const std::string& token) {
    // One token is handled for each init, so a later one isn't sent twice.
    m_token.end();
    m_methods.send(MobileEnvironmentMethods::NotificationRegisterDevice, ValueMap{{"androidToken", token}});
    m_refusal = m_push.refused().addObserver([this] { onRefused(); });
}

// Tries again once. Later refusals are ignored until another token is granted, so that this ends if the device always
// refuses.
void PushNotificationsService::onRefused() {
    m_refusal.end();
    init();
}

} // namespace quintfell
