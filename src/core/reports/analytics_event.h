#pragma once

#include "core/serialization/value.h"

#include <string_view>

namespace quintfell {

// An action of the player that the web service counts. It has an "eventId" and, for some events, a "value".
class AnalyticsEvent {
public:
    // The player begins to send requests of this type to friends.
    static AnalyticsEvent requestStart(std::string_view type, int recipients);
    static AnalyticsEvent requestCancel(std::string_view type, int recipients);
    static AnalyticsEvent requestComplete(std::string_view type, int recipients);
    static AnalyticsEvent requestError(std::string_view type, int recipients);
    static AnalyticsEvent giftsSend(int recipients);

    // The player begins to share an achievement.
    static AnalyticsEvent shareStart(std::string_view entityId);
    static AnalyticsEvent shareCancel(std::string_view entityId);
    static AnalyticsEvent shareComplete(std::string_view entityId);
    static AnalyticsEvent shareError(std::string_view entityId);

    static AnalyticsEvent custom(std::string_view id);
    static AnalyticsEvent customWithNum(std::string_view id, double number);

    const Value& data() const { return m_data; }

private:
    explicit AnalyticsEvent(ValueMap data) : m_data(std::move(data)) {}

    Value m_data;
};

} // namespace quintfell
