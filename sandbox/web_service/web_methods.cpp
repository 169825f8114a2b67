/*
 * Finds the called method by its name and the player by the key, then runs the member function
 * from the METHODS table. clientApi() walks the same table to build the addresses it hands out, so
 * a new entry can be called and is also offered to clients. Refused calls end in a Failure, which
 * the web service turns into a result.
 */
#include "sandbox/web_service/web_methods.h"

#include "core/serialization/json.h"
#include "sandbox/web_service/avatars.h"

namespace quintfell {

// "utilRestartClient" is missing, because on a desktop no web address leads back into the game.
const rules::ByName<WebMethods::Method> WebMethods::METHODS{
    {"paymentGetDescription", &WebMethods::describeProducts},
    {"paymentHandleReceipt", &WebMethods::handleReceipt},
    {"remapCreateTransaction", &WebMethods::createRemap},
    {"remapCompleteTransaction", &WebMethods::completeRemap},
    {"invitationGetRequestRecipients", &WebMethods::listRecipients},
    {"invitationCompleteRequest", &WebMethods::completeRequest},
    {"sharingGetDescription", &WebMethods::describeStory},
    {"notificationRegisterDevice", &WebMethods::acknowledge},
    {"utilSendWebReport", &WebMethods::logReport},
    {"utilSendBackendUserReport", &WebMethods::logReport},
    {"utilRegisterEvent", &WebMethods::acknowledge},
};

WebMethods::WebMethods(rules::Game& game, std::string baseUrl, std::int32_t gamePort)
    : m_game(game), m_baseUrl(std::move(baseUrl)), m_gamePort(gamePort) {}

Value WebMethods::method(std::string_view name, std::string_view key, const Value& parameters) {
    const auto found = METHODS.find(name);
    const std::uint64_t playerId = m_game.players().whoHas("method", key);
    // An unknown name and an unknown key give the same result. A player id of 0 means that nobody
    // has the key.
    require(found != METHODS.end() && playerId != 0);
    return (this->*found->second)(playerId, parameters);
}

Value WebMethods::logReport(std::uint64_t playerId, const Value& parameters) {
    // The report is logged before acknowledge() checks it, so one that isn't a map still leaves a
    // line.
    Logger::info(concat("[WebMethods] report of player ", playerId, ": ", writeJson(parameters)));
    return acknowledge(playerId, parameters);
}

Value WebMethods::acknowledge(std::uint64_t, const Value& parameters) {
    require(parameters.isMap());
    return ValueMap();
}

// The path begins with a slash, so m_baseUrl must end without one.
std::string WebMethods::avatarOf(std::uint64_t number) const {
    return m_baseUrl + Avatars::pathOf(number);
}

void WebMethods::require(bool condition) {
    if (!condition)
        throw Failure();
}

} // namespace quintfell
