/*
 * Forwards calls to the publisher's SDK by function name and turns the SDK's status messages into
 * events for the game. A status is a pair of texts, and onStatus uses the code to decide how to
 * read the level: as an ad type, as JSON about a finished ad, or as the JSON of a response. Errors
 * of the SDK reach the caller, except in the functions that go through tryCall.
 */
#include "environment/tracking/orvo.h"

#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"
#include "platform/services/publisher_sdk.h"

namespace quintfell {

std::string OrvoAdEvent::toString() const {
    return concat("[OrvoAdEvent type=", writeJson(type), " adType=", writeJson(adType),
                  " adNetwork=", writeJson(adNetwork), " reward=", writeJson(reward), " reason=", writeJson(reason),
                  "]");
}

// Parses at each call and not on arrival, so the event is delivered even if its text is malformed.
Value OrvoAppEventResponseEvent::data() const {
    return readJson(json);
}

std::string OrvoAppEventResponseEvent::toString() const {
    // The text is inserted as it came, because it should already be JSON and writeJson would quote
    // it again.
    return concat("[OrvoAppEventResponseEvent type=", writeJson(APP_EVENT_RESPONSE), " data=", json, "]");
}

// Subscribes before the SDK is started, so that a status sent during the start is received.
// m_status is declared after the callback lists, so these exist before onStatus can use them.
Orvo::Orvo(PublisherSdk& sdk)
    : m_sdk(sdk),
      m_status(sdk.status.add([this](std::string_view code, std::string_view level) { onStatus(code, level); })) {
    try {
        m_sdk.call("ffiInitOrvo");
    } catch (const std::runtime_error&) {
        throw std::runtime_error("Error initializing Orvo protocol.");
    }
}

void Orvo::registerDevice(std::string_view id) {
    m_sdk.debugOutput.add(concat("Register device: ", id));
    m_sdk.call("ffiRegisterDevice", {id});
}

void Orvo::trackOrvoAppEvent(const OrvoAppEvent& event) {
    const std::string data = writeJson(event.data);
    // Written before the call, so the debug output also shows a call that the SDK then refuses.
    log(concat("Track AppEvent: ", event.name, ", ", data));
    m_sdk.call("ffiTrackOrvoEvent", {event.name, data});
}

void Orvo::startDFP(std::string_view adUnitID) {
    log(concat("Start DFP: ", adUnitID));
    m_sdk.call("ffiStartDFP", {adUnitID});
}

// The token is passed apart from the list of arguments, and the debug line names just the app id.
void Orvo::startFyber(std::string_view appId, std::string_view token) {
    log(concat("Start Fyber: ", appId));
    m_sdk.call("ffiStartFyber", {appId}, token);
}

void Orvo::requestAd(std::string_view adNetwork, std::string_view adType, bool parentalGate) {
    log(concat("Request Ad: ", adNetwork, ", ", adType, ", ", parentalGate));
    m_sdk.call("ffiRequestAd", {adNetwork, adType, parentalGate});
}

void Orvo::requestRewardVideo() {
    log("Request Reward Video.");
    m_sdk.call("ffiRequestRewardVideo");
}

void Orvo::playInterstitial() {
    log("Play interstitial...");
    m_sdk.call("ffiPlayInterstitial");
}

void Orvo::playMoreApps() {
    log("Play more apps.");
    m_sdk.call("ffiPlayMoreApps");
}

void Orvo::playVideo() {
    log("Play video...");
    m_sdk.call("ffiPlayVideo");
}

void Orvo::requestMoreApps() {
    log("Request more apps.");
    tryCall("ffiRequestMoreApps");
}

void Orvo::log(std::string_view line) {
    m_sdk.debugOutput.add(concat("[OrvoBridgeSDK] ", line));
}

void Orvo::tryCall(std::string_view name) {
    try {
        m_sdk.call(name);
    } catch (const std::runtime_error&) { // the game doesn't need the result
    }
}

// "AD_AVAILABLE" with the level "rewardVideo" becomes an event of that type with the adType
// "rewardVideo". "AD_STARTED" carries no details, so its level appears just in the debug output,
// as does a status with an unknown code.
void Orvo::onStatus(std::string_view code, std::string_view level) {
    log(concat("Status Event: ", code, " == ", level));
    if (code == "AD_AVAILABLE" || code == "AD_NOT_AVAILABLE")
        m_adEvents.call({.type = std::string(code), .adType = std::string(level)});
    else if (code == "AD_STARTED")
        m_adEvents.call({.type = std::string(code)});
    else if (code == "AD_FINISHED")
        m_adEvents.call(readFinishedAd(level));
    else if (code == OrvoAppEventResponseEvent::APP_EVENT_RESPONSE)
        m_responses.call({std::string(level)});
}

OrvoAdEvent Orvo::readFinishedAd(std::string_view level) {
    Value ad;
    try {
        ad = level.empty() ? Value() : readJson(level);
    } catch (const DataError&) {
        // The error isn't passed on: ad keeps its empty value, and listeners still learn that the
        // ad has finished, though without its details.
        log("Json parse error.");
    }
    return {"AD_FINISHED", ad["type"].text(), ad["network"].text(), ad["reward"], ad["reason"].text()};
}

} // namespace quintfell
