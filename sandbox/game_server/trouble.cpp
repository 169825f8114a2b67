#include "sandbox/game_server/trouble.h"

#include "platform/loop/device_loop.h"

#include <algorithm>

namespace quintfell {

Trouble::Bytes Trouble::pass(std::span<const std::uint8_t> bytes) {
    if (isSilent)
        return {};
    if (bytesUntilCut) {
        bytes = bytes.first(std::min(*bytesUntilCut, bytes.size()));
        *bytesUntilCut -= bytes.size();
    }
    Bytes passed(bytes.begin(), bytes.end());
    if (bytesUntilGarbage) {
        const std::size_t sound = std::min(*bytesUntilGarbage, passed.size());
        *bytesUntilGarbage -= sound;
        for (std::uint8_t& byte : std::span(passed).subspan(sound))
            byte ^= 0xFF;
    }
    return passed;
}

bool Trouble::cut() {
    if (bytesUntilCut != 0)
        return false;
    bytesUntilCut.reset();
    return true;
}

TroubledSocket::TroubledSocket(std::unique_ptr<Socket> socket, Trouble& trouble)
    : m_trouble(trouble),
      m_socket(std::move(socket)),
      m_subscriptions{m_socket->onConnected([this] { m_connected.call(); }),
                      m_socket->onData([this](std::span<const std::uint8_t> bytes) {
                          const Trouble::Bytes passed = m_trouble.pass(bytes);
                          cutIfDue();
                          if (!passed.empty())
                              m_data.call(passed);
                      }),
                      m_socket->onClosed([this](const std::string& reason) { m_closed.call(reason); })} {}

void TroubledSocket::connect(const std::string& host, std::int32_t port, std::chrono::milliseconds timeout) {
    m_socket->connect(host, port, timeout);
}

void TroubledSocket::send(std::span<const std::uint8_t> bytes) {
    if (!m_socket)
        return;
    m_socket->send(m_trouble.pass(bytes));
    cutIfDue();
}

void TroubledSocket::cutIfDue() {
    if (!m_trouble.cut())
        return;
    m_socket.reset();
    m_cut = DeviceLoop::instance().callAfter({}, [this] { m_closed.call("The line was cut"); });
}

} // namespace quintfell
