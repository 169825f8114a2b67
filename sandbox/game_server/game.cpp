#include "sandbox/game_server/game.h"

#include "core/crypto/crc32.h"
#include "core/logger/logger.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/message_coding.h"

namespace quintfell {

namespace {

// The same token or name is the same player, also after the server was started again.
std::uint64_t userIdOf(const std::string& text) {
    return text.empty() ? 0 : 1ULL + CRC32::compute(bytesOf(text));
}

MsgClient::UserInfo describe(std::uint64_t userId) {
    MsgClient::UserInfo info;
    info.set_user_id(userId);
    info.set_name(concat("Player ", userId % 1000));
    MsgShared::Variant* level = info.add_additional();
    level->set_id("level");
    level->add_num(static_cast<std::int32_t>(userId % 20 + 1));
    return info;
}

} // namespace

Game::Game() {
    handle<MsgClient::LoginByToken>(
        [](GameSession& session, const MsgClient::LoginByToken& login) { logIn(session, userIdOf(login.token())); });
    handle<MsgClient::Register>([this](GameSession& session, const MsgClient::Register& login) {
        const bool isNew = m_passwords.try_emplace(login.login(), login.pass()).second;
        logIn(session, isNew ? userIdOf(login.login()) : 0);
    });
    handle<MsgClient::Login>([this](GameSession& session, const MsgClient::Login& login) {
        const auto password = m_passwords.find(login.login());
        const bool isRight = password != m_passwords.end() && password->second == login.pass();
        logIn(session, isRight ? userIdOf(login.login()) : 0);
    });
    handle<MsgNetwork::PeerPing>([](GameSession& session, const MsgNetwork::PeerPing& ping) {
        MsgNetwork::PeerPong pong;
        pong.set_idx(ping.idx());
        session.send(pong);
    });
    handle<MsgClient::RequestUserInfo>([](GameSession& session, const MsgClient::RequestUserInfo& request) {
        session.send(describe(request.whom()));
    });
}

void Game::onMessage(GameSession& session, const google::protobuf::Message& message) {
    const auto handler = m_handlers.find(message.GetDescriptor());
    if (handler != m_handlers.end())
        handler->second(session, message);
    else
        Logger::warning(
            concat("[Game][onMessage] nobody answers ", messageClassName(message), ' ', messageToJson(message)));
}

// 0 means that the player may not come in.
void Game::logIn(GameSession& session, std::uint64_t userId) {
    session.userId = userId;
    MsgClient::LoginReply reply;
    reply.set_id(userId);
    session.send(reply);
}

} // namespace quintfell
