/*
 * Maps typed getters and setters to keys of one key-value store. Counters and bonus types build
 * their key from a prefix and an argument, so each offer or amount has its own entry. The optional
 * getters turn an empty text or byte array into nullopt, so callers can't tell an empty value from
 * an absent one.
 */
#include "environment/settings/local_data.h"

#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "platform/store/local_storage.h"

namespace quintfell {

static constexpr std::string_view PLAYER_DESC = "player_desc";
static constexpr std::string_view OFFER_COUNTER = "offer_counter/";
static constexpr std::string_view IS_GOING_TO_REMAP = "is_going_to_remap";
static constexpr std::string_view UPSELL_BONUS = "upsell_bonus/";

std::optional<Value::Bytes> LocalData::getPlayerDescriptionOrNull() const {
    Value::Bytes description = m_storage.getByteArray(PLAYER_DESC);
    return description.empty() ? std::nullopt : std::optional(std::move(description));
}

void LocalData::setPlayerDescription(Value::Bytes description) {
    m_storage.set(PLAYER_DESC, std::move(description));
}

void LocalData::setDeviceIdentifier(const std::string& id) {
    // The decision uses the value that the store hands to the callback, not one read earlier. An
    // identifier that is already there is written back unchanged.
    m_storage.change(DEVICE_IDENTIFIER, [&](const Value& first) { return first.text().empty() ? Value(id) : first; });
}

std::int32_t LocalData::getBinaryOfferDeclineCounter(std::string_view offer) const {
    return m_storage.getInt(concat(OFFER_COUNTER, offer), 0);
}

std::int32_t LocalData::incrementBinaryOfferDeclineCounter(std::string_view offer) {
    // A counter that was never stored reads as 0, so the first decline stores and returns 1.
    const std::int32_t count = wrappedSum(getBinaryOfferDeclineCounter(offer), 1);
    m_storage.set(concat(OFFER_COUNTER, offer), count);
    return count;
}

void LocalData::resetBinaryOfferDeclineCounter(std::string_view offer) {
    m_storage.set(concat(OFFER_COUNTER, offer), 0);
}

bool LocalData::getIsGoingToRemap() const {
    return m_storage.getBoolean(IS_GOING_TO_REMAP, false);
}

void LocalData::setIsGoingToRemap(bool isGoing) {
    m_storage.set(IS_GOING_TO_REMAP, isGoing);
}

std::int32_t LocalData::getUpsellBonusType(std::int32_t baseAmount, std::int32_t otherwise) const {
    // An amount of 500 reads the key "upsell_bonus/500". The caller's fallback is returned if
    // nothing is stored there.
    return m_storage.getInt(concat(UPSELL_BONUS, baseAmount), otherwise);
}

void LocalData::setUpsellBonusType(std::int32_t baseAmount, std::int32_t type) {
    m_storage.set(concat(UPSELL_BONUS, baseAmount), type);
}

LocalData::Text LocalData::getText(std::string_view key) const {
    std::string text = m_storage.getString(key);
    return text.empty() ? std::nullopt : Text(std::move(text));
}

void LocalData::setText(std::string_view key, const Text& text) {
    m_storage.set(key, text ? Value(*text) : Value());
}

} // namespace quintfell
