#include "environment/social/social_request_dispatcher.h"

#include "core/logger/logger.h"
#include "core/random/random.h"
#include "core/reports/report_handlers.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/text/player_name.h"
#include "core/text/url_variables.h"
#include "core/text/user_id.h"
#include "core/timers/timers.h"
#include "environment/web/mobile_environment_methods.h"
#include "environment/web/reply_values.h"
#include "environment/web/report_type.h"
#include "environment/web/result_code.h"
#include "platform/services/social_network.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

namespace {

constexpr std::string_view DIALOG_CANCELED = "4201";

RecipientPtr readRecipient(const Value& entry, const std::vector<std::string>& keptFields) {
    if (entry["name"].isNone())
        throw DataError("a recipient has no name");
    ValueMap data;
    for (const std::string& field : keptFields)
        data.set(field, entry[field]);
    const std::string name = nameWithinBounds(entry["name"].toText());
    const Value& idHex = entry["gameIdHex"];
    return std::make_shared<const SocialRequestRecipient>(SocialRequestRecipient{
        textIn(entry["avatar"]), name, StringUtils::shortName(name), textIn(entry["recipient"]), std::move(data),
        idHex.isNone() ? std::nullopt : std::optional(idHex.toText()), userIdFromHex(textIn(idHex))});
}

// Reads the recipients of a reply. An invalid reply is reported and gives nothing.
std::optional<Recipients> readRecipients(const Value& response) {
    try {
        if (!response["recipients"].isList())
            throw DataError("no list of recipients");
        const std::vector<std::string> keptFields = textsIn(response["completeRequestRecipientsFields"]);
        Recipients recipients;
        for (const Value& entry : response["recipients"].list())
            recipients.push_back(readRecipient(entry, keptFields));
        return recipients;
    } catch (const DataError& fault) {
        const std::string detail = concat("(", fault.what(), "): ", writeJson(response));
        Logger::warning("[SocialRequestDispatcher] failed to parse " + detail);
        WebReportLogHandler::sendReport(ReportType::RESPONSE_PARSE_ERROR, "Social request recipients " + detail);
        return std::nullopt;
    }
}

Recipients shuffled(Recipients recipients) {
    const auto count = static_cast<double>(recipients.size());
    for (RecipientPtr& recipient : recipients)
        std::swap(recipient, recipients[toUInt32(RandomUtils::numberRange(0, count)) % recipients.size()]);
    return recipients;
}

std::string getRequestMessageText(std::string_view type) {
    const Value& config = ResPackManager::getHandler(concat("conf_social_request_", type)).desc();
    return ResPackManager::getHandler("texts_export_" + textIn(config["facebookRequestText"])).asText();
}

// Returns the result code of a dialog, and appends the ids of the friends that it has reached.
std::string_view readDialogResult(const Value& result, Value::List& repliedIds) {
    if (result["params"].isNone())
        return result["cancel"].boolean() ? ResultCode::E_CANCEL : ResultCode::E_ERROR;
    try {
        UrlVariables variables = readUrlVariables(result["params"].toText());
        if (const std::string& code = variables["error_code"]; !code.empty())
            return code == DIALOG_CANCELED ? ResultCode::E_CANCEL : ResultCode::E_ERROR;
        for (int index = 0; variables.contains(concat("to[", index, "]")); ++index)
            repliedIds.emplace_back(variables[concat("to[", index, "]")]);
        return ResultCode::E_OK;
    } catch (const DataError&) {
        return ResultCode::E_ERROR;
    }
}

int countOf(const Recipients& recipients) {
    return static_cast<int>(recipients.size());
}

} // namespace

bool SocialRequestDispatcher::isAvailable() const {
    return m_methods.canCall(MobileEnvironmentMethods::InvitationGetRequestRecipients) &&
           m_methods.canCall(MobileEnvironmentMethods::InvitationCompleteRequest);
}

const SocialRequestDispatcher::TypeState* SocialRequestDispatcher::findState(std::string_view type) const {
    const auto found = m_types.find(type);
    return found == m_types.end() ? nullptr : &found->second;
}

bool SocialRequestDispatcher::isRefreshingRecipients(std::string_view type) const {
    const TypeState* state = findState(type);
    return state && state->refresh;
}

const Recipients* SocialRequestDispatcher::findRecipients(std::string_view type) const {
    const TypeState* state = findState(type);
    return state && state->recipients ? &*state->recipients : nullptr;
}

bool SocialRequestDispatcher::recipientIsPending(std::string_view type, const RecipientPtr& recipient) const {
    const TypeState* state = findState(type);
    return state && state->pending.contains(recipient);
}

void SocialRequestDispatcher::touchRecipients(std::string_view type) {
    TypeState& state = stateOf(type);
    const std::int64_t now = RealTimer::globalTimer().time();
    if (state.timestamp != 0 && now < state.timestamp + UPDATE_PERIOD)
        return;
    if (state.refresh) {
        const std::string detail = concat("timestamp=", state.timestamp, " now=", now);
        Logger::warning("[SocialRequestDispatcher][touchRecipients] timeout detected: " + detail);
        WebReportLogHandler::sendReport(ReportType::INVITATION_RECIPIENTS_TIMEOUT, detail);
    }
    state.timestamp = now;
    refreshRecipients(type);
}

void SocialRequestDispatcher::forgetAccount() {
    for (auto& [type, state] : m_types) {
        state.recipients.reset();
        state.timestamp = 0;
        state.refresh.end();
        state.listChanged.dispatch();
    }
}

void SocialRequestDispatcher::refreshRecipients(std::string_view type) {
    TypeState& state = stateOf(type);
    const IEnvironmentAction* action = m_methods.find(MobileEnvironmentMethods::InvitationGetRequestRecipients);
    if (!action) {
        Logger::warning("[SocialRequestDispatcher][refreshRecipients] action not found");
        return state.listChanged.dispatch();
    }
    action->perform(state.refresh, ValueMap{{"request", type}},
                    [&state](const Value& response, std::string_view result) {
                        if (result != ResultCode::E_OK || response.isNone())
                            Logger::warning(concat("[SocialRequestDispatcher][refreshRecipients] failed: ", result));
                        else if (auto recipients = readRecipients(response))
                            state.recipients = shuffled(std::move(*recipients));
                        if (!state.recipients)
                            state.timestamp = 0; // the next touch asks again
                        state.listChanged.dispatch();
                    });
}

void SocialRequestDispatcher::send(std::string_view type, Recipients recipients) {
    if (!m_methods.canCall(MobileEnvironmentMethods::InvitationCompleteRequest))
        return Logger::warning("[SocialRequestDispatcher][send] action not available");
    TypeState& state = stateOf(type);
    state.pending.insert(recipients.begin(), recipients.end());
    state.pendingsChanged.dispatch();
    GameAnalyticsHandler::sendEvent(AnalyticsEvent::requestStart(type, countOf(recipients)));
    sendNextChunk({.type = std::string(type), .message = getRequestMessageText(type), .rest = std::move(recipients)});
}

void SocialRequestDispatcher::sendNextChunk(Sending sending) {
    if (sending.rest.empty())
        return finishSending(sending, ResultCode::E_OK);
    Value::List tokens;
    for (std::size_t i = 0; i < std::min(sending.rest.size(), MAX_CHUNK_SIZE); ++i)
        tokens.emplace_back(sending.rest[i]->socialToken);
    const ValueMap parameters{{"to", Value(tokens).toText()}, {"message", sending.message}};
    auto onResult = [this, sending = std::move(sending), count = std::ssize(tokens)](const Value& result) mutable {
        if (const auto status = readDialogResult(result, sending.repliedIds); status != ResultCode::E_OK)
            return finishSending(sending, status);
        sending.handled.insert(sending.handled.end(), sending.rest.begin(), sending.rest.begin() + count);
        sending.rest.erase(sending.rest.begin(), sending.rest.begin() + count);
        sendNextChunk(std::move(sending));
    };
    m_calls.next() = m_network.openDialog("apprequests", parameters, std::move(onResult));
}

void SocialRequestDispatcher::finishSending(const Sending& sending, std::string_view status) {
    markFinished(sending);
    if (!sending.handled.empty())
        GameAnalyticsHandler::sendEvent(AnalyticsEvent::requestComplete(sending.type, countOf(sending.handled)));
    if (!sending.rest.empty()) {
        const auto event =
            status == ResultCode::E_CANCEL ? AnalyticsEvent::requestCancel : AnalyticsEvent::requestError;
        GameAnalyticsHandler::sendEvent(event(sending.type, countOf(sending.rest)));
    }
    if (!sending.handled.empty())
        completeRequest(sending);
}

void SocialRequestDispatcher::markFinished(const Sending& sending) {
    TypeState& state = stateOf(sending.type);
    for (const Recipients* recipients : {&sending.handled, &sending.rest})
        for (const RecipientPtr& recipient : *recipients)
            state.pending.extract(recipient);
    state.pendingsChanged.dispatch();
    if (!state.recipients)
        return;
    for (const RecipientPtr& recipient : sending.handled)
        std::erase(*state.recipients, recipient);
    state.listChanged.dispatch();
}

void SocialRequestDispatcher::completeRequest(const Sending& sending) {
    const IEnvironmentAction* action = m_methods.find(MobileEnvironmentMethods::InvitationCompleteRequest);
    if (!action) // the results of the log-on were dropped while the dialog was open
        return Logger::warning("[SocialRequestDispatcher][send] action not available");
    Value::List data;
    for (const RecipientPtr& recipient : sending.handled)
        data.push_back(recipient->data);
    action->perform(
        m_calls.next(),
        ValueMap{{"request", sending.type}, {"result", sending.repliedIds}, {"recipients", std::move(data)}},
        [this, type = sending.type, count = countOf(sending.handled)](const Value&, std::string_view result) {
            Logger::debug(concat("[SocialRequestDispatcher][completeRequest] result: ", result));
            if (result != ResultCode::E_OK)
                stateOf(type).timestamp = 0; // the next touch learns who has got nothing
            if (result == ResultCode::E_OK && type == SocialRequestType::GIFT)
                GameAnalyticsHandler::sendEvent(AnalyticsEvent::giftsSend(count));
        });
}

} // namespace quintfell
