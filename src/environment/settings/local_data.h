#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class LocalStorage;

// Knows the keys of what the game remembers of its player on this device. The store "player_info" is the application's,
// which gives the same one to the sound system: each store writes its whole file.
class LocalData {
public:
    using Text = std::optional<std::string>;

    explicit LocalData(LocalStorage& playerInfo) : m_storage(playerInfo) {}

    Text getPlayerIDOrNull() const { return getText("player_id"); }
    void setPlayerID(const Text& id) { setText("player_id", id); }

    // The player's own UserInfo, encoded.
    std::optional<Value::Bytes> getPlayerDescriptionOrNull() const;
    void setPlayerDescription(Value::Bytes description);

    Text getClientApiTokenOrNull() const { return getText("client_api_token"); }
    void setClientApiToken(const Text& token) { setText("client_api_token", token); }

    Text getLogonTypeOrNull() const { return getText("account_type"); }
    void setLogonType(const Text& type) { setText("account_type", type); }

    // Two games may start at once on a new device. The identifier that was set first stays, and counts for both.
    Text getDeviceIdentifierOrNull() const { return getText(DEVICE_IDENTIFIER); }
    void setDeviceIdentifier(const std::string& id);

    // How often the player declined an offer. The increment answers the new count.
    std::int32_t getBinaryOfferDeclineCounter(std::string_view offer) const;
    std::int32_t incrementBinaryOfferDeclineCounter(std::string_view offer);
    void resetBinaryOfferDeclineCounter(std::string_view offer);

    // A remap was started and waits for the social network.
    bool getIsGoingToRemap() const;
    void setIsGoingToRemap(bool isGoing);

    // The bonus that was bought with the pack of so many coins.
    std::int32_t getUpsellBonusType(std::int32_t baseAmount, std::int32_t otherwise) const;
    void setUpsellBonusType(std::int32_t baseAmount, std::int32_t type);

private:
    static constexpr std::string_view DEVICE_IDENTIFIER = "ddl_id";

    Text getText(std::string_view key) const;
    void setText(std::string_view key, const Text& text);

    LocalStorage& m_storage;
};

} // namespace quintfell
