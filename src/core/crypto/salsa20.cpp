#include "core/crypto/salsa20.h"

#include <algorithm>
#include <bit>
#include <stdexcept>
#include <string_view>

namespace quintfell {

namespace {

std::uint32_t word(const std::uint8_t* bytes) {
    return bytes[0] | static_cast<std::uint32_t>(bytes[1]) << 8 | static_cast<std::uint32_t>(bytes[2]) << 16 |
           static_cast<std::uint32_t>(bytes[3]) << 24;
}

void quarterRound(std::uint32_t& a, std::uint32_t& b, std::uint32_t& c, std::uint32_t& d) {
    b ^= std::rotl(a + d, 7);
    c ^= std::rotl(b + a, 9);
    d ^= std::rotl(c + b, 13);
    a ^= std::rotl(d + c, 18);
}

} // namespace

Salsa20::Salsa20(std::span<const std::uint8_t> key, std::span<const std::uint8_t> nonce, int rounds)
    : m_rounds(rounds) {
    setKey(key);
    setNonce(nonce);
    rehash(0);
}

void Salsa20::setKey(std::span<const std::uint8_t> key) {
    if (key.size() != 16 && key.size() != 32)
        throw std::invalid_argument("Invalid key length");
    const std::string_view constants = key.size() == 32 ? "expand 32-byte k" : "expand 16-byte k";
    const std::span<const std::uint8_t> secondHalf = key.last(16);
    for (std::size_t i = 0; i < 4; ++i) {
        m_start[i * 5] = word(reinterpret_cast<const std::uint8_t*>(constants.data()) + i * 4);
        m_start[1 + i] = word(&key[i * 4]);
        m_start[11 + i] = word(&secondHalf[i * 4]);
    }
}

void Salsa20::setNonce(std::span<const std::uint8_t> nonce) {
    if (nonce.size() != 8)
        throw std::invalid_argument("Invalid nonce length");
    m_start[6] = word(&nonce[0]);
    m_start[7] = word(&nonce[4]);
}

void Salsa20::inplaceTransform(std::span<std::uint8_t> data) {
    while (!data.empty()) {
        const std::size_t offset = m_shift % BLOCK_SIZE;
        if (offset == 0)
            makeBlock();
        const std::size_t count = std::min(BLOCK_SIZE - offset, data.size());
        for (std::size_t i = 0; i < count; ++i)
            data[i] ^= m_block[offset + i];
        m_shift += count;
        data = data.subspan(count);
    }
}

void Salsa20::inplaceTransform(std::span<std::uint8_t> data, std::uint64_t shift) {
    rehash(shift);
    inplaceTransform(data);
}

std::vector<std::uint8_t> Salsa20::encryptNext(std::span<const std::uint8_t> data) {
    std::vector<std::uint8_t> encrypted(data.begin(), data.end());
    const std::uint64_t blocks = (data.size() + BLOCK_SIZE - 1) / BLOCK_SIZE;
    const std::uint64_t next = m_shift + blocks * BLOCK_SIZE;
    moveTo(m_shift - m_shift % BLOCK_SIZE);
    inplaceTransform(encrypted);
    moveTo(next);
    return encrypted;
}

void Salsa20::rehash(std::uint64_t shift) {
    m_input = m_start;
    moveTo(shift);
}

void Salsa20::moveTo(std::uint64_t shift) {
    m_shift = shift;
    if (m_shift % BLOCK_SIZE != 0)
        makeBlock();
}

void Salsa20::makeBlock() {
    const std::uint64_t number = m_shift / BLOCK_SIZE;
    m_input[8] = static_cast<std::uint32_t>(number);
    m_input[9] = static_cast<std::uint32_t>(number >> 32);

    Words x = m_input;
    for (int round = 0; round + 1 < m_rounds; round += 2) {
        quarterRound(x[0], x[4], x[8], x[12]);
        quarterRound(x[5], x[9], x[13], x[1]);
        quarterRound(x[10], x[14], x[2], x[6]);
        quarterRound(x[15], x[3], x[7], x[11]);
        quarterRound(x[0], x[1], x[2], x[3]);
        quarterRound(x[5], x[6], x[7], x[4]);
        quarterRound(x[10], x[11], x[8], x[9]);
        quarterRound(x[15], x[12], x[13], x[14]);
    }
    for (std::size_t i = 0; i < BLOCK_SIZE; ++i)
        m_block[i] = static_cast<std::uint8_t>((x[i / 4] + m_input[i / 4]) >> i % 4 * 8);
}

} // namespace quintfell
