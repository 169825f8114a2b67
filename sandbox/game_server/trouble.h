#pragma once

#include "platform/net/socket.h"

#include <array>
#include <memory>
#include <optional>
#include <vector>

namespace quintfell {

// Simulated faults of the line to the clients. They apply to all connections and can be changed at any time. Bytes are
// counted in both directions.
struct Trouble {
    using Bytes = std::vector<std::uint8_t>;

    bool isSilent = false;                        // nothing gets through
    std::optional<std::size_t> bytesUntilGarbage; // after so many bytes, all others arrive corrupted
    std::optional<std::size_t> bytesUntilCut;     // after so many bytes, the line breaks once

    // Returns the part of the bytes that arrives, corrupted if it has to be.
    Bytes pass(std::span<const std::uint8_t> bytes);

    // Returns true if the caller has to break the line now. The next call returns false again.
    bool cut();
};

// A connection with these faults.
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
