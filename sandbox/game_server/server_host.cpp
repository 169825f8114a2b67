#include "sandbox/game_server/server_host.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/base64.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"

namespace quintfell {

ServerHost::ServerHost(const ServerIdentity& identity, GameSession::OnMessage onMessage, std::int32_t port,
                       std::int32_t httpPort)
    : server(identity, std::move(onMessage)), web(httpPort), m_port(port) {
    web.route("/", std::bind_front(&ServerHost::answerRequest, this));
    openWire();
}

void ServerHost::closeWire() {
    m_wire.reset();
    server.cutLines();
}

void ServerHost::openWire() {
    m_wire.emplace(m_port, [this](std::unique_ptr<Socket> socket) {
        server.accept(std::make_unique<TroubledSocket>(std::move(socket), trouble));
    });
    m_port = m_wire->port();
}

void ServerHost::answerRequest(const WebServer::Request& request, const WebServer::Reply& reply) {
    if (request.method != "POST")
        return reply({.status = 404});
    const Trouble::Bytes body = trouble.pass(bytesOf(request.body));
    if (trouble.cut())
        return reply({.isCut = true});
    if (trouble.isSilent)
        return; // the request waits until its sender gives up
    try {
        server.accept(base64ToByteArray(textOf(body)), [this, reply](const GameSession::Bytes& bytes) {
            const Trouble::Bytes passed = trouble.pass(bytesOf(byteArrayToBase64(bytes)));
            reply({.body = {passed.begin(), passed.end()}, .isCut = trouble.cut()});
        });
    } catch (const DataError& error) {
        Logger::error(concat("[ServerHost][answerRequest] ", error.what()));
        reply({});
    }
}

} // namespace quintfell
