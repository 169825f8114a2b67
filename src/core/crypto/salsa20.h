#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace quintfell {

// The Salsa20 stream cipher. Both ends of a session run the same keystream; since it can be moved to any byte, they
// find together again after bytes were lost on the way.
class Salsa20 {
public:
    // Takes a key of 16 or 32 bytes and a nonce of 8; throws std::invalid_argument for others.
    Salsa20(std::span<const std::uint8_t> key, std::span<const std::uint8_t> nonce, int rounds = 12);

    // Encrypts or decrypts, which is the same, with the next bytes of the keystream.
    void inplaceTransform(std::span<std::uint8_t> data);

    // Moves to a byte of the keystream.
    void rehash(std::uint64_t shift);

    // The byte of the keystream that comes next.
    std::uint64_t getShift() const { return m_shift; }

private:
    static constexpr std::size_t BLOCK_SIZE = 64;

    void makeBlock();

    int m_rounds;
    std::array<std::uint32_t, 16> m_input;
    std::array<std::uint8_t, BLOCK_SIZE> m_block; // of m_shift, unless that stands at its first byte
    std::uint64_t m_shift = 0;
};

} // namespace quintfell
