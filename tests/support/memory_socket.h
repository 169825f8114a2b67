#pragma once

#include "core/lifetime/ref.h"
#include "platform/loop/device_loop.h"
#include "platform/net/socket.h"

#include <algorithm>
#include <vector>

namespace quintfell {

// One end of a connection within the program. Its bytes arrive at the other end in pieces of the given size.
class MemorySocket final : public Socket, public Referable {
public:
    // Returns two sockets that are connected with each other.
    static std::pair<std::unique_ptr<MemorySocket>, std::unique_ptr<MemorySocket>> makePair(std::size_t pieceSize) {
        auto first = std::make_unique<MemorySocket>(pieceSize);
        auto second = std::make_unique<MemorySocket>(pieceSize);
        first->m_peer = *second;
        second->m_peer = *first;
        return {std::move(first), std::move(second)};
    }

    explicit MemorySocket(std::size_t pieceSize) : m_pieceSize(pieceSize) {}

    ~MemorySocket() override {
        later(m_peer, [](MemorySocket& peer) { peer.m_closed.call("closed"); });
    }

    void connect(const std::string&, std::int32_t, std::chrono::milliseconds) override {
        later(*this, [](MemorySocket& self) { self.m_connected.call(); });
    }

    void send(std::span<const std::uint8_t> bytes) override {
        while (!bytes.empty()) {
            const auto piece = bytes.first(std::min(m_pieceSize, bytes.size()));
            bytes = bytes.subspan(piece.size());
            later(m_peer,
                  [data = std::vector(piece.begin(), piece.end())](MemorySocket& peer) { peer.m_data.call(data); });
        }
    }

private:
    static void later(const Ref<MemorySocket>& socket, std::function<void(MemorySocket&)> event) {
        DeviceLoop::instance().postFromAnyThread([socket, event = std::move(event)] {
            if (socket)
                event(*socket);
        });
    }

    std::size_t m_pieceSize;
    Ref<MemorySocket> m_peer;
};

} // namespace quintfell
