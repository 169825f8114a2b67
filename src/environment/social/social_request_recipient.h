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

// A friend who may be sent a request.
struct SocialRequestRecipient {
    std::string avatar;
    std::string name;
    std::string shortName;
    std::string socialToken; // names them in the social network's dialog
    Value data;              // what the web service wants back when the request was sent
    std::optional<std::string> gameIdHex;
    std::optional<std::uint64_t> gameId;
};

// Recipients are told apart by identity: the same friend in a later list is another one.
using RecipientPtr = std::shared_ptr<const SocialRequestRecipient>;
using Recipients = std::vector<RecipientPtr>;

} // namespace quintfell
