/*
 * Holds what is known about one player. The constructor fixes the id, the kind and the seed, and
 * updateFromUserInfo() fills in the rest and then tells the observers.
 */
#include "servermodel/users/user_description.h"

#include "core/crypto/crc32.h"
#include "core/serialization/byte_writer.h"
#include "core/text/player_name.h"
#include "protocol/MsgClient.pb.h"

#include <algorithm>

namespace quintfell {

namespace {

// Hashes the upper half of the id and then the lower half. Another order or width would change the
// seeds of existing players. A checksum of 0 becomes 1.
std::uint32_t seedOfUser(UserId id) {
    ByteWriter bytes;
    bytes.i32(id >> 32);
    bytes.i32(id);
    return std::max(CRC32::compute(bytes.data), 1U);
}

} // namespace

UserDescription::UserDescription(UserId id, Kind kind) : m_id(id), m_kind(kind), m_baseSeed(seedOfUser(id)) {}

UserDescription& UserDescription::empty() {
    // All callers share this one object, so a change through one reference would show everywhere.
    static UserDescription nobody(0, Kind::OTHER);
    return nobody;
}

void UserDescription::updateFromUserInfo(const MsgClient::UserInfo& info) {
    // Unlike the level, a time that is missing from the message is cleared.
    m_joinTime = info.has_join_time() ? std::optional(info.join_time()) : std::nullopt;
    m_lastLoginTime = info.has_last_login() ? std::optional(info.last_login()) : std::nullopt;
    m_fullName = nameWithinBounds(info.name());
    m_avatar = info.avatar();
    for (const auto& entry : info.additional()) {
        // An entry without a number counts as 0 and overwrites the old value.
        const std::int32_t value = entry.num().empty() ? 0 : entry.num(0);
        if (entry.id() == "level")
            m_level = value;
        else if (entry.id() == "tournamentIndex")
            m_tournamentIndex = value;
        else if (entry.id() == "tournamentPoints")
            m_tournamentPoints = value;
    }
    // Set before the dispatch, so that observers find the description available and complete.
    m_available = true;
    m_changed.dispatch();
}

} // namespace quintfell
