#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"
#include "protocol/messages.h"
#include "servermodel/user_id.h"

#include <cstdint>
#include <optional>
#include <string>

namespace quintfell {

// The client's information about one player. It is empty until the server has sent it.
class UserDescription final : public Referable {
public:
    enum class Kind { OTHER, ME, BOT };

    UserDescription(UserId id, Kind kind);

    // A player without any information, for lists that need an entry in every place.
    static UserDescription& empty();

    // Updates all values. The level and the tournament only change if the message contains them.
    void updateFromUserInfo(const MsgClient::UserInfo& info);

    IObservable& changed() { return m_changed; }
    bool available() const { return m_available; }

    UserId id() const { return m_id; }
    bool isMe() const { return m_kind == Kind::ME; }
    bool isBot() const { return m_kind == Kind::BOT; }
    const std::string& fullName() const { return m_fullName; }
    const std::string& avatar() const { return m_avatar; }
    std::int32_t level() const { return m_level; }
    std::optional<std::uint64_t> joinTime() const { return m_joinTime; }
    std::optional<std::uint64_t> lastLoginTime() const { return m_lastLoginTime; }

    // Returns 0 if the known points belong to another tournament.
    std::int32_t currentTournamentPoints(std::int32_t tournamentIndex) const {
        return tournamentIndex == m_tournamentIndex ? m_tournamentPoints : 0;
    }

    // Depends only on the id and is never 0. The player's map is generated from it, so it must never change.
    std::uint32_t baseSeed() const { return m_baseSeed; }

private:
    UserId m_id;
    Kind m_kind;
    std::uint32_t m_baseSeed;
    bool m_available = false;
    std::string m_fullName;
    std::string m_avatar;
    std::optional<std::uint64_t> m_joinTime;
    std::optional<std::uint64_t> m_lastLoginTime;
    std::int32_t m_level = 0;
    std::int32_t m_tournamentIndex = 0;
    std::int32_t m_tournamentPoints = 0;
    Signal m_changed;
};

} // namespace quintfell
