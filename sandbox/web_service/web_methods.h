#pragma once

#include "sandbox/rules/game.h"

namespace quintfell {

// The commands of the web service, which log a player on, and the methods that it then offers to that player. The
// parameters of a method don't say who calls, so its address contains the player's key.
class WebMethods {
public:
    // Thrown for every result but "E_OK".
    struct Failure {
        std::string result = "E_ERROR";
    };

    WebMethods(rules::Game& game, std::string baseUrl, std::int32_t gamePort);

    // Both functions return the "response" part of the answer, or throw Failure.
    Value command(std::string_view name, const Value& parameters);
    Value method(std::string_view name, std::string_view key, const Value& parameters);

    // Descriptions by method name, which replace the usual ones from the next log-on on. A method whose description is
    // empty is left out.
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
    std::map<std::uint64_t, Remap> m_remaps; // by the id of the player who asked
};

} // namespace quintfell
