/*
 * Builds the events from an id and, where recipients are counted, a number. The functions for
 * requests and shares put the stage and the type or entity into the id, then pass it to one of two
 * general functions, which alone decide the keys of the data.
 */
#include "core/reports/analytics_event.h"

#include "core/text/concat.h"

namespace quintfell {

AnalyticsEvent AnalyticsEvent::custom(std::string_view id) {
    return AnalyticsEvent({{"eventId", id}});
}

// An int passed as the number converts to double without loss.
AnalyticsEvent AnalyticsEvent::customWithNum(std::string_view id, double number) {
    return AnalyticsEvent({{"eventId", id}, {"value", number}});
}

// A request of the type "gift" to 3 friends gets the id "social:request:start:gift" and the value
// 3.
AnalyticsEvent AnalyticsEvent::requestStart(std::string_view type, int recipients) {
    return customWithNum(concat("social:request:start:", type), recipients);
}

AnalyticsEvent AnalyticsEvent::requestCancel(std::string_view type, int recipients) {
    return customWithNum(concat("social:request:cancel:", type), recipients);
}

AnalyticsEvent AnalyticsEvent::requestComplete(std::string_view type, int recipients) {
    return customWithNum(concat("social:request:complete:", type), recipients);
}

AnalyticsEvent AnalyticsEvent::requestError(std::string_view type, int recipients) {
    return customWithNum(concat("social:request:error:", type), recipients);
}

AnalyticsEvent AnalyticsEvent::giftsSend(int recipients) {
    return customWithNum("game:gifts:send", recipients);
}

// The entity is part of the id, and the data has no "value".
AnalyticsEvent AnalyticsEvent::shareStart(std::string_view entityId) {
    return custom(concat("social:share:start:", entityId));
}

AnalyticsEvent AnalyticsEvent::shareCancel(std::string_view entityId) {
    return custom(concat("social:share:cancel:", entityId));
}

AnalyticsEvent AnalyticsEvent::shareComplete(std::string_view entityId) {
    return custom(concat("social:share:complete:", entityId));
}

AnalyticsEvent AnalyticsEvent::shareError(std::string_view entityId) {
    return custom(concat("social:share:error:", entityId));
}

} // namespace quintfell
