#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace quintfell {

// Bytes that have arrived and wait until enough of them are there.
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

    // The next bytes, of which so many must be there. They may be changed in their place, until more are appended.
    std::span<std::uint8_t> take(std::size_t count) {
        m_taken += count;
        return std::span(m_bytes).subspan(m_taken - count, count);
    }

private:
    std::vector<std::uint8_t> m_bytes;
    std::size_t m_taken = 0;
};

} // namespace quintfell
