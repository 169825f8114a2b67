#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class LocalStorage;

// Typed access to the information about the player that is stored on this device. The application owns the store
// "player_info" and also gives it to the sound system and the interface. There must be only one LocalStorage for this
// store, because a LocalStorage doesn't see the changes of another one.
class LocalData {
public:
    using Text = std::optional<std::string>;

    explicit LocalData(LocalStorage& playerInfo) : m_storage(playerInfo) {}

    Text getPlayerIDOrNull() const { return getText("player_id"); }
    void setPlayerID(const Text& id) { setText("player_id", id); }

    // The encoded UserInfo of the player.
    std::optional<Value::Bytes> getPlayerDescriptionOrNull() const;
    void setPlayerDescription(Value::Bytes description);

    Text getClientApiTokenOrNull() const { return getText("client_api_token"); }
    void setClientApiToken(const Text& token) { setText("client_api_token", token); }

    Text getLogonTypeOrNull() const { return getText("account_type"); }
    void setLogonType(const Text& type) { setText("account_type", type); }

    // Two games may start at the same time on a new device. The identifier that was set first is kept and used by both.
    Text getDeviceIdentifierOrNull() const { return getText(DEVICE_IDENTIFIER); }
    void setDeviceIdentifier(const std::string& id);

    // The number of times that the player has declined an offer. The increment returns the new number.
    std::int32_t getBinaryOfferDeclineCounter(std::string_view offer) const;
    std::int32_t incrementBinaryOfferDeclineCounter(std::string_view offer);
    void resetBinaryOfferDeclineCounter(std::string_view offer);

    // True from the beginning of a remap until its transaction is open or the remap has ended.
    bool getIsGoingToRemap() const;
    void setIsGoingToRemap(bool isGoing);

    // The UpsellBonusType for the pack of this many coins. It is stored when the player begins to buy the pack.
    std::int32_t getUpsellBonusType(std::int32_t baseAmount, std::int32_t otherwise) const;
    void setUpsellBonusType(std::int32_t baseAmount, std::int32_t type);

private:
    static constexpr std::string_view DEVICE_IDENTIFIER = "ddl_id";

    Text getText(std::string_view key) const;
    void setText(std::string_view key, const Text& text);

    LocalStorage& m_storage;
};

} // namespace quintfell
