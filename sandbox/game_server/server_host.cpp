#include "sandbox/game_server/server_host.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/base64.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"

namespace quintfell {

ServerHost::ServerHost(const ServerIdentity& identity, std::int32_t port, std::int32_t httpPort)
    : server(identity, [this](GameSession& session, const MessagePtr& message) { game.onMessage(session, *message); }),
      m_tcpListener(port,
                    [this](std::unique_ptr<Socket> socket) {
                        server.accept(std::make_unique<TroubledSocket>(std::move(socket), trouble));
                    }),
      m_httpListener(httpPort, [this](const std::string& body, const HttpListener::OnAnswer& answer) {
          answerRequest(body, answer);
      }) {}

void ServerHost::answerRequest(const std::string& body, const HttpListener::OnAnswer& answer) {
    const Trouble::Bytes request = trouble.pass(bytesOf(body));
    if (trouble.cut())
        return answer({"", true});
    if (trouble.isSilent)
        return; // the request waits until its sender gives up
    try {
        server.accept(base64ToByteArray(textOf(request)), [this, answer](const GameSession::Bytes& bytes) {
            const Trouble::Bytes passed = trouble.pass(bytesOf(byteArrayToBase64(bytes)));
            answer({{passed.begin(), passed.end()}, trouble.cut()});
        });
    } catch (const DataError& error) {
        Logger::error(concat("[ServerHost][answerRequest] ", error.what()));
        answer({});
    }
}

} // namespace quintfell
