/*
 * Moves a remap through its stages, which are held in a flag in local data, the social token and
 * the transaction's identifier. initiateTransaction() sets the flag and asks for a token,
 * consumeFacebookToken() receives it, createTransaction() exchanges it for a list of profiles, and
 * completeTransaction() sends the choice. Success, cancelling and the failures that stop an
 * attempt all go through end(), which clears the three of them.
 */
#include "environment/logon/remapper.h"

#include "core/events/promise.h"
#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/serialization/json.h"
#include "environment/settings/local_data.h"
#include "environment/web/mobile_environment_methods.h"
#include "environment/web/reply_values.h"
#include "environment/web/report_type.h"
#include "environment/web/result_code.h"

namespace quintfell {

static constexpr std::string_view CREATE_TRANSACTION = "[Remapper][createTransaction] ";
static constexpr std::string_view COMPLETE_TRANSACTION = "[Remapper][completeTransaction] ";

bool Remapper::isLinked() const {
    return m_localData.getLogonTypeOrNull() == SOCIAL_LOGON;
}

bool Remapper::isAvailable() const {
    // Both methods are needed, since a transaction that can't be completed would be of no use.
    return m_methods.canCall(MobileEnvironmentMethods::RemapCreateTransaction) &&
           m_methods.canCall(MobileEnvironmentMethods::RemapCompleteTransaction);
}

void Remapper::initiateTransaction() {
    if (!isAvailable())
        return Logger::warning("[Remapper][initiateTransaction] not available");
    m_localData.setIsGoingToRemap(true);
    m_lastError.reset();
    m_facebookToken.reset();
    clearTransaction();
    // Must stay last: the log-on handler can deliver a token during this call, and clearing
    // afterwards would lose it.
    m_facebookTokenRequested.dispatch();
}

void Remapper::cancel() {
    // Without an error code, so a cancelled attempt doesn't look like a failed one.
    end(std::nullopt);
    postEvent<EvRemapCanceled>();
}

bool Remapper::isReady() const {
    // True only between the arrival of the token and the opening of the transaction, which clears
    // the flag.
    return m_facebookToken && isFacebookTokenRequested() && isAvailable();
}

bool Remapper::isFacebookTokenRequested() const {
    return m_localData.getIsGoingToRemap();
}

void Remapper::consumeFacebookToken(std::string token) {
    m_facebookToken = std::move(token);
    postEvent<EvRemapReady>();
}

void Remapper::createTransaction(std::weak_ptr<Promise> promise) {
    // Holds the promise weakly, so the caller may give it up while the request runs. The
    // transaction is then opened all the same.
    const auto resolve = [promise = std::move(promise)](bool isOpen) {
        if (const auto waiting = promise.lock())
            waiting->resolveAsync(std::string(isOpen ? ResultCode::E_OK : ResultCode::E_ERROR));
    };
    if (!m_facebookToken) {
        refuse(concat(CREATE_TRANSACTION, "no fb token"), EvRemapError::ERROR_NO_FB_TOKEN);
        return resolve(false);
    }
    const IEnvironmentAction* action = m_methods.find(MobileEnvironmentMethods::RemapCreateTransaction);
    if (!action) {
        refuse(concat(CREATE_TRANSACTION, "no action"), EvRemapError::ERROR_NO_ACTION);
        return resolve(false);
    }
    // An older transaction is closed before the request, so its profiles can't be chosen while the
    // new list is awaited.
    clearTransaction();
    action->perform(m_creations.next(), ValueMap{{"facebookToken", *m_facebookToken}},
                    [this, resolve](const Value& response, std::string_view result) {
                        const bool isOpen = openTransaction(response, result);
                        resolve(isOpen);
                        if (isOpen)
                            m_transactionChanged.dispatch();
                    });
}

bool Remapper::openTransaction(const Value& response, std::string_view result) {
    if (result != ResultCode::E_OK) {
        // The log-on handler answers this signal by logging out, so the next attempt asks the
        // player again.
        if (ResultCode::refusesSocialToken(result))
            m_facebookTokenRefused.dispatch();
        refuse(concat(CREATE_TRANSACTION, result), EvRemapError::ERROR_API);
        return false;
    }
    const Value& id = response["transactionId"];
    const Value::List& profiles = response["profiles"].list();
    // A reply marked as successful still fails without an identifier or profiles, as there would
    // be nothing to choose.
    if (textIn(id).empty() || profiles.empty()) {
        WebReportLogHandler::sendReport(ReportType::RESPONSE_PARSE_ERROR,
                                        concat(CREATE_TRANSACTION, writeJson(response)));
        refuse(concat(CREATE_TRANSACTION, "id=", id.toText(), " profilesNum=", profiles.size()),
               EvRemapError::ERROR_API);
        return false;
    }
    m_transactionId = id.toText();
    m_allProfiles = std::vector<EnvironmentUserInfo>(profiles.begin(), profiles.end());
    // These pointers lead into m_allProfiles, so that list must be complete first and must not
    // grow afterwards. For example, levels 1, 2 and 7 give pointers to the profiles 1 and 2, while
    // completeTransaction() still counts from 0 to 2 over all three.
    m_valuableProfiles.clear();
    for (const EnvironmentUserInfo& profile : m_allProfiles)
        if (profile.level >= VALUABLE_PROFILE_MIN_LEVEL)
            m_valuableProfiles.push_back(&profile);
    // The token has served its purpose. From now on a social answer address belongs to the normal
    // log-on again.
    m_localData.setIsGoingToRemap(false);
    return true;
}

void Remapper::completeTransaction(std::int32_t index) {
    if (m_completion)
        return;
    if (!m_transactionId)
        return Logger::warning(concat(COMPLETE_TRANSACTION, "no transaction"));
    // With three profiles, 0 to 2 are valid. For -1 or 3 there is just a warning, and the
    // transaction stays open for another choice.
    if (index < 0 || index >= std::ssize(m_allProfiles))
        return Logger::warning(
            concat(COMPLETE_TRANSACTION, "index is out of range: idx=", index, " num=", m_allProfiles.size()));
    const IEnvironmentAction* action = m_methods.find(MobileEnvironmentMethods::RemapCompleteTransaction);
    if (!action)
        return refuse(concat(COMPLETE_TRANSACTION, "no action"), EvRemapError::ERROR_NO_ACTION);
    action->perform(m_completion, ValueMap{{"transactionId", *m_transactionId}, {"selected", index}},
                    [this](const Value&, std::string_view result) { onCompleted(result); });
}

void Remapper::onCompleted(std::string_view result) {
    // A refused choice closes the transaction too, so the player has to begin again with
    // initiateTransaction().
    if (result != ResultCode::E_OK)
        return refuse(concat(COMPLETE_TRANSACTION, result), EvRemapError::ERROR_API);
    // The state is cleared first, so that observers of the event and the signal already see the
    // attempt as ended.
    end(std::nullopt);
    postEvent<EvRemapComplete>();
    m_remapCompleted.dispatch();
}

void Remapper::refuse(std::string_view warning, std::string_view error) {
    Logger::warning(warning);
    fail(error);
}

void Remapper::fail(std::string_view error) {
    // The code is copied before end() replaces m_lastError. Since `error` is used again below, it
    // must not be a view of that member.
    end(std::string(error));
    postEvent<EvRemapError>(error);
}

void Remapper::end(std::optional<std::string> error) {
    m_lastError = std::move(error);
    m_localData.setIsGoingToRemap(false);
    m_facebookToken.reset();
    clearTransaction();
}

void Remapper::clearTransaction() {
    m_transactionId.reset();
    // The pointers go before the profiles they lead to. The signal is fired even if no transaction
    // was open.
    m_valuableProfiles.clear();
    m_allProfiles.clear();
    m_transactionChanged.dispatch();
}

} // namespace quintfell
