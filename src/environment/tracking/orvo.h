#pragma once

#include "core/events/callbacks.h"
#include "core/serialization/value.h"

#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

class PublisherSdk;

namespace OrvoAdNetwork {
inline constexpr std::string_view FYBER = "Fyber";
inline constexpr std::string_view DFP = "DFP";
inline constexpr std::string_view CHARTBOOST = "Chartboost";
} // namespace OrvoAdNetwork

namespace OrvoAdType {
inline constexpr std::string_view REWARD_VIDEO = "rewardVideo";
inline constexpr std::string_view INTERSTITIAL = "interstitial";
inline constexpr std::string_view MORE_APPS = "moreApps";
} // namespace OrvoAdType

namespace OrvoAppEventName {
inline constexpr std::string_view IAP_PURCHASED = "iapPurchased";
inline constexpr std::string_view IAP_RESTORED = "iapRestored";
inline constexpr std::string_view IAP_FAILED = "iapFailed";
inline constexpr std::string_view WALLET_UPDATE = "walletUpdate";
inline constexpr std::string_view MILESTONE_ACHIEVED = "milestoneAchieved";
inline constexpr std::string_view LEVEL_START = "levelStart";
inline constexpr std::string_view LEVEL_COMPLETE = "levelComplete";
inline constexpr std::string_view LEVEL_FAILED = "levelFailed";
inline constexpr std::string_view PLAYER_DIES = "playerDies";
} // namespace OrvoAppEventName

struct OrvoAppEvent {
    void addCustomData(std::string_view key, std::string_view value) { data.set(key, value); }

    std::string name;
    ValueMap data;
};

struct OrvoAdEvent {
    std::string toString() const;

    std::string type; // "AD_AVAILABLE", "AD_NOT_AVAILABLE", "AD_STARTED" or "AD_FINISHED"
    std::string adType;
    std::string adNetwork;
    Value reward;
    std::string reason;
};

struct OrvoAppEventResponseEvent {
    static constexpr std::string_view APP_EVENT_RESPONSE = "APP_EVENT_RESPONSE";

    // Throws DataError if the SDK hasn't sent valid JSON.
    Value data() const;
    std::string toString() const;

    std::string json;
};

// The bridge to the publisher's SDK. The game only starts it and reports its life cycle. The functions for advertising
// and tracking are available too. The constructor and most functions throw std::runtime_error if the SDK refuses a
// call. The class writes to the SDK's debug output and not to the log.
class Orvo {
public:
    static constexpr std::string_view VERSION = "0.1.0";

    static bool isSupported() { return true; }

    explicit Orvo(PublisherSdk& sdk);

    void registerDevice(std::string_view id);
    void trackOrvoAppEvent(const OrvoAppEvent& event);
    void startDFP(std::string_view adUnitID);
    void startFyber(std::string_view appId, std::string_view token);
    void requestAd(std::string_view adNetwork, std::string_view adType, bool parentalGate);
    void requestRewardVideo();
    void playInterstitial();
    void playMoreApps();
    void playVideo();

    // These never throw.
    void requestMoreApps();
    void onActivate(bool active) { tryCall(active ? "ffiOnActivate" : "ffiOnDeactivate"); }
    void onBack() { tryCall("ffiOnBack"); }

    [[nodiscard]] Subscription onAdEvent(std::function<void(const OrvoAdEvent&)> callback) {
        return m_adEvents.add(std::move(callback));
    }

    [[nodiscard]] Subscription onAppEventResponse(std::function<void(const OrvoAppEventResponseEvent&)> callback) {
        return m_responses.add(std::move(callback));
    }

private:
    void log(std::string_view line);
    void tryCall(std::string_view name);
    void onStatus(std::string_view code, std::string_view level);
    OrvoAdEvent readFinishedAd(std::string_view level);

    PublisherSdk& m_sdk;
    Callbacks<const OrvoAdEvent&> m_adEvents;
    Callbacks<const OrvoAppEventResponseEvent&> m_responses;
    Subscription m_status;
};

} // namespace quintfell
