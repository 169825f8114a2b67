#pragma once

#include "platform/net/socket.h"

#include <array>
#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

// What is wrong with the line to the clients. It may be changed at any time and holds for every connection. Bytes are
// counted both ways.
struct Trouble {
    using Bytes = std::vector<std::uint8_t>;

    bool isSilent = false;                        // nothing gets through
    std::optional<std::size_t> bytesUntilGarbage; // all that comes behind them is spoilt
    std::optional<std::size_t> bytesUntilCut;     // behind them the line breaks, once

    // What arrives of the bytes.
    Bytes pass(std::span<const std::uint8_t> bytes);

    // Whether the line has to break now. Asking breaks it.
    bool cut();
};

// A connection on which such trouble happens.
class TroubledSocket final : public Socket {
public:
    TroubledSocket(std::unique_ptr<Socket> socket, Trouble& trouble);

    void connect(const std::string& host, std::int32_t port, std::chrono::milliseconds timeout) override;
    void send(std::span<const std::uint8_t> bytes) override;

private:
    void cutIfDue();

    Trouble& m_trouble;
    std::unique_ptr<Socket> m_socket;
    std::array<Subscription, 3> m_subscriptions;
    Subscription m_cut;
};

} // namespace quintfell
