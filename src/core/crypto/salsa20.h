#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace quintfell {

// The Salsa20 stream cipher. Both ends of a session run the same keystream; since it can be moved to any byte, they
// find together again after bytes were lost on the way.
class Salsa20 {
public:
    // Takes a key of 16 or 32 bytes and a nonce of 8; throws std::invalid_argument for others.
    Salsa20(std::span<const std::uint8_t> key, std::span<const std::uint8_t> nonce, int rounds = 12);

    // Another key or nonce counts from the next rehash() on.
    void setKey(std::span<const std::uint8_t> key);
    void setNonce(std::span<const std::uint8_t> nonce);

    // Encrypts or decrypts, which is the same, with the next bytes of the keystream.
    void inplaceTransform(std::span<std::uint8_t> data);

    // The same with those that begin at a byte of the keystream.
    void inplaceTransform(std::span<std::uint8_t> data, std::uint64_t shift);

    // For data in blocks of 64 bytes: what it gives begins with the present block, whatever was used of that, and the
    // last one counts as used up. The place within a block stays.
    std::vector<std::uint8_t> encryptNext(std::span<const std::uint8_t> data);

    // Moves to a byte of the keystream.
    void rehash(std::uint64_t shift);

    // The byte of the keystream that comes next.
    std::uint64_t getShift() const { return m_shift; }

private:
    static constexpr std::size_t BLOCK_SIZE = 64;

    void moveTo(std::uint64_t shift);
    void makeBlock();

    using Words = std::array<std::uint32_t, 16>;

    int m_rounds;
    Words m_start{};                              // the input of the first block
    Words m_input;                                // that of the present one
    std::array<std::uint8_t, BLOCK_SIZE> m_block; // of m_shift, unless that stands at its first byte
    std::uint64_t m_shift = 0;
};

} // namespace quintfell
