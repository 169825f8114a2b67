/*
 * Shares a story in two asynchronous steps. The first asks the web service for the story's
 * description, and the reply goes to onDescription, which opens the network's feed dialog with it.
 * The dialog's answer goes to onStoryShared, which sends the matching analytics event. The
 * subscriptions of both steps are put in m_calls. A description that fails or is incomplete ends
 * the share with a warning, before a dialog opens.
 */
#include "environment/social/socials.h"

#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/serialization/json.h"
#include "environment/web/mobile_environment_methods.h"
#include "environment/web/reply_values.h"
#include "environment/web/report_type.h"
#include "environment/web/result_code.h"
#include "platform/services/social_network.h"

#include <algorithm>

namespace quintfell {

// The order of the tests matters: an answer with text in "params" counts as shared even if
// "cancel" is set too. An answer with neither is an error.
static void onStoryShared(const std::string& entityId, const Value& result) {
    if (!textIn(result["params"]).empty()) {
        GameAnalyticsHandler::sendEvent(AnalyticsEvent::shareComplete(entityId));
        Logger::debug("[Socials][share] OK: " + writeJson(result));
    } else if (result["cancel"].boolean()) {
        GameAnalyticsHandler::sendEvent(AnalyticsEvent::shareCancel(entityId));
        Logger::debug("[Socials][share] canceled: " + writeJson(result));
    } else {
        GameAnalyticsHandler::sendEvent(AnalyticsEvent::shareError(entityId));
        Logger::warning("[Socials][share] failed: " + writeJson(result));
    }
}

bool Socials::canShare() const {
    return m_methods.canCall(MobileEnvironmentMethods::SharingGetDescription);
}

void Socials::share(const std::string& entityId, const ValueMap& substitutions) {
    const IEnvironmentAction* action = m_methods.find(MobileEnvironmentMethods::SharingGetDescription);
    if (!action)
        return Logger::warning("[Socials][share] not available");
    Value::List nameValues;
    // Names and values become a list of objects, with the value as text: {"{place}", 3} is sent as
    // {"name": "{place}", "value": "3"}.
    for (const auto& [name, value] : substitutions)
        nameValues.emplace_back(ValueMap{{"name", name}, {"value", value.toText()}});
    // Sent after the lookup, so that an unavailable share doesn't count as started.
    GameAnalyticsHandler::sendEvent(AnalyticsEvent::shareStart(entityId));
    // The entity id is captured by value, because the caller's text may be gone when the reply
    // arrives.
    action->perform(m_calls.next(), ValueMap{{"id", entityId}, {"substitution", std::move(nameValues)}},
                    [this, entityId](const Value& response, std::string_view result) {
                        onDescription(entityId, response, result);
                    });
}

void Socials::onDescription(const std::string& entityId, const Value& response, std::string_view result) {
    if (result != ResultCode::E_OK)
        return Logger::warning(concat("[Socials][share] failed to get description (", entityId, "): ", result));
    const ValueMap story{{"name", textIn(response["title"])},
                         {"caption", textIn(response["text"])},
                         {"picture", textIn(response["image"])},
                         {"link", textIn(response["link"])}};
    // The dialog needs all four texts. A reply without "image", for example, gives an empty
    // "picture", so the share stops here and the web service gets a report with the whole reply.
    if (std::ranges::any_of(story, [](const ValueMap::Entry& entry) { return entry.second.text().empty(); })) {
        const std::string detail = concat("(", entityId, "): ", writeJson(response));
        Logger::warning("[Socials][share] failed to parse description " + detail);
        return WebReportLogHandler::sendReport(ReportType::RESPONSE_PARSE_ERROR, "SharingDescription " + detail);
    }
    m_calls.next() =
        m_network.openDialog("feed", story, [entityId](const Value& answer) { onStoryShared(entityId, answer); });
}

} // namespace quintfell
