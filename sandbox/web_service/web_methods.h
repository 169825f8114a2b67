#pragma once

#include "sandbox/rules/game.h"

namespace quintfell {

// What the web service does: the commands that log a player on, and the methods that it then offers to that player.
// No method's parameters say who calls, so the address of each carries the player's key.
class WebMethods {
public:
    // Thrown for every result but "E_OK".
    struct Failure {
        std::string result = "E_ERROR";
    };

    WebMethods(rules::Game& game, std::string baseUrl, std::int32_t gamePort);

    // Both answer the "response".
    Value command(std::string_view name, const Value& parameters);
    Value method(std::string_view name, std::string_view key, const Value& parameters);

    // From the next log-on on, the method is described so; with none it is left out.
    ValueMap otherDescriptors;

    // Called for each player who logs on, before the answer is made.
    std::function<void(std::uint64_t playerId)> onLogOn;

private:
    using Method = Value (WebMethods::*)(std::uint64_t playerId, const Value& parameters);

    // A choice between the profile of a device and that of a social account.
    struct Remap {
        std::string id;
        std::string account;
        std::vector<std::uint64_t> profiles;
    };

    static const rules::ByName<Method> METHODS;

    // log_on.cpp
    std::uint64_t playerOfAccount(const std::string& account);
    Value clientApi(const std::string& token);
    ValueMap userRecord(std::uint64_t playerId) const;
    Value createRemap(std::uint64_t playerId, const Value& parameters);
    Value completeRemap(std::uint64_t playerId, const Value& parameters);

    // payments.cpp
    Value describeProducts(std::uint64_t playerId, const Value& parameters);
    Value handleReceipt(std::uint64_t playerId, const Value& parameters);

    // socials.cpp
    Value listRecipients(std::uint64_t playerId, const Value& parameters);
    Value completeRequest(std::uint64_t playerId, const Value& parameters);
    Value describeStory(std::uint64_t playerId, const Value& parameters);

    Value logReport(std::uint64_t playerId, const Value& parameters);
    Value acknowledge(std::uint64_t playerId, const Value& parameters);

    std::string avatarOf(std::uint64_t number) const;
    static void require(bool condition);

    rules::Game& m_game;
    std::string m_baseUrl;
    std::int32_t m_gamePort;
    std::map<std::uint64_t, Remap> m_remaps; // by the player who asked
};

} // namespace quintfell
