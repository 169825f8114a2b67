#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace quintfell {

// The Salsa20 stream cipher. Both ends of a session use the same keystream. It can be moved to any position, so that
// both ends match again after bytes were lost on the way.
class Salsa20 {
public:
    // The key must have 16 or 32 bytes and the nonce 8. Throws std::invalid_argument for other sizes.
    Salsa20(std::span<const std::uint8_t> key, std::span<const std::uint8_t> nonce, int rounds = 12);

    // A new key or nonce takes effect with the next rehash().
    void setKey(std::span<const std::uint8_t> key);
    void setNonce(std::span<const std::uint8_t> nonce);

    // Encrypts or decrypts the data in place with the next bytes of the keystream. Both are the same operation.
    void inplaceTransform(std::span<std::uint8_t> data);

    // Like above, but first moves to the given position of the keystream.
    void inplaceTransform(std::span<std::uint8_t> data, std::uint64_t shift);

    // Encrypts the data with the keystream from the first byte of the current block on, even if a part of that block
    // was used already. The position is then 64 bytes further than before for each block that the data has used, also
    // if only in part.
    std::vector<std::uint8_t> encryptNext(std::span<const std::uint8_t> data);

    // Moves to a position of the keystream, in bytes.
    void rehash(std::uint64_t shift);

    // The position of the next byte of the keystream.
    std::uint64_t getShift() const { return m_shift; }

private:
    static constexpr std::size_t BLOCK_SIZE = 64;

    void moveTo(std::uint64_t shift);
    void makeBlock();

    using Words = std::array<std::uint32_t, 16>;

    int m_rounds;
    Words m_start{};                              // the input for the first block
    Words m_input;                                // the input for the current block
    std::array<std::uint8_t, BLOCK_SIZE> m_block; // the current block; not made yet if m_shift is at its start
    std::uint64_t m_shift = 0;
};

} // namespace quintfell
