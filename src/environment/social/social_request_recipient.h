#pragma once

#include "core/serialization/value.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

namespace SocialRequestType {
inline constexpr std::string_view INVITATION = "default";
inline constexpr std::string_view GIFT = "gift";
} // namespace SocialRequestType

// A friend who can get a request.
struct SocialRequestRecipient {
    std::string avatar;
    std::string name;
    std::string shortName;
    std::string socialToken; // identifies the friend in the dialog of the social network
    Value data;              // returned to the web service when the request has been sent
    std::optional<std::string> gameIdHex;
    std::optional<std::uint64_t> gameId;
};

// Recipients are compared by identity. The same friend in a later list is another recipient.
using RecipientPtr = std::shared_ptr<const SocialRequestRecipient>;
using Recipients = std::vector<RecipientPtr>;

} // namespace quintfell
