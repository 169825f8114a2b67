#include "sandbox/game_server/game_server.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

namespace quintfell {

namespace {

// Returns the answer to a client that is refused. A block of zeros tells the client that the session to resume is gone.
// A client that wants a new session gets an empty answer.
GameSession::Bytes refusalOf(std::span<const std::uint8_t> block) {
    return GameSession::Bytes(SessionCodec::sessionToResume(block) ? SessionCodec::BLOCK_SIZE : 0);
}

} // namespace

GameServer::GameServer(const ServerIdentity& identity, GameSession::OnMessage onMessage)
    : m_identity(identity), m_onMessage(std::move(onMessage)) {}

void GameServer::accept(std::unique_ptr<Socket> socket) {
    const auto newcomer = m_newcomers.insert(m_newcomers.end(), Newcomer{std::move(socket)});
    newcomer->subscriptions = {
        newcomer->socket->onData([this, newcomer](std::span<const std::uint8_t> bytes) {
            newcomer->input.append(bytes);
            if (newcomer->input.size() >= SessionCodec::BLOCK_SIZE)
                welcome(newcomer);
        }),
        newcomer->socket->onClosed([this, newcomer](const std::string&) { m_newcomers.erase(newcomer); })};
}

void GameServer::welcome(std::list<Newcomer>::iterator newcomer) {
    std::unique_ptr<Socket> socket = std::move(newcomer->socket);
    ByteQueue input = std::move(newcomer->input);
    m_newcomers.erase(newcomer);
    const std::span<std::uint8_t> block = input.take(SessionCodec::BLOCK_SIZE);
    if (GameSession* session = open(block))
        session->speakOver(std::move(socket), std::move(input));
    else
        socket->send(refusalOf(block));
}

void GameServer::accept(GameSession::Bytes request, const GameSession::Answer& answer) {
    ByteQueue input(std::move(request));
    if (input.size() < SessionCodec::BLOCK_SIZE)
        return answer({});
    const std::span<std::uint8_t> block = input.take(SessionCodec::BLOCK_SIZE);
    if (GameSession* session = open(block))
        session->speakThrough(answer, std::move(input));
    else
        answer(refusalOf(block));
}

void GameServer::cutLines() {
    m_newcomers.clear();
    for (const auto& [id, session] : m_sessions)
        session->cutLine();
}

GameSession* GameServer::open(std::span<std::uint8_t> block) {
    if (refuses)
        return nullptr;
    if (const std::optional<std::uint64_t> id = SessionCodec::sessionToResume(block)) {
        const auto session = m_sessions.find(*id);
        const bool goesOn = session != m_sessions.end() && !session->second->isOver() && session->second->resume(block);
        return goesOn ? session->second.get() : nullptr;
    }
    try {
        auto session = std::make_unique<GameSession>(m_lastId + 1, m_identity, block, m_onMessage);
        return (m_sessions[++m_lastId] = std::move(session)).get();
    } catch (const DataError& error) {
        Logger::error(concat("[GameServer][open] ", error.what()));
        return nullptr;
    }
}

} // namespace quintfell
