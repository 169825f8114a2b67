#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace quintfell {

// Collects bytes as they arrive, so that a reader can wait until it has enough of them.
class ByteQueue {
public:
    ByteQueue() = default;
    explicit ByteQueue(std::vector<std::uint8_t> bytes) : m_bytes(std::move(bytes)) {}

    std::size_t size() const { return m_bytes.size() - m_taken; }

    void append(std::span<const std::uint8_t> bytes) {
        m_bytes.erase(m_bytes.begin(), m_bytes.begin() + static_cast<std::ptrdiff_t>(m_taken));
        m_taken = 0;
        m_bytes.insert(m_bytes.end(), bytes.begin(), bytes.end());
    }

    // Removes the next bytes and returns them; the queue must hold that many. The span stays valid and may be written
    // to until the next append().
    std::span<std::uint8_t> take(std::size_t count) {
        m_taken += count;
        return std::span(m_bytes).subspan(m_taken - count, count);
    }

private:
    std::vector<std::uint8_t> m_bytes;
    std::size_t m_taken = 0;
};

} // namespace quintfell
