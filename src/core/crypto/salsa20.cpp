/*
 * Encrypts and decrypts with Salsa20, which are the same step: the data is XORed with a keystream
 * made in blocks of 64 bytes. The constructor lays out key and nonce in m_start, and rehash()
 * copies them to m_input, where makeBlock() adds the block number. m_shift is the position in the
 * keystream in bytes. While it is inside a block, m_block must hold that block, which moveTo() and
 * inplaceTransform() ensure.
 */
#include "core/crypto/salsa20.h"

#include "core/text/concat.h"

#include <algorithm>
#include <bit>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace quintfell {

namespace {

// Reads four bytes with the lowest first, so 01 00 00 00 gives 1. The casts keep the shifts out of
// signed arithmetic.
std::uint32_t word(const std::uint8_t* bytes) {
    return bytes[0] | static_cast<std::uint32_t>(bytes[1]) << 8 | static_cast<std::uint32_t>(bytes[2]) << 16 |
           static_cast<std::uint32_t>(bytes[3]) << 24;
}

// Each line uses the result of the one before, so their order can't change.
void quarterRound(std::uint32_t& a, std::uint32_t& b, std::uint32_t& c, std::uint32_t& d) {
    b ^= std::rotl(a + d, 7);
    c ^= std::rotl(b + a, 9);
    d ^= std::rotl(c + b, 13);
    a ^= std::rotl(d + c, 18);
}

// The keystreams that the cipher's authors published for two keys, of 32 and of 16 bytes. Both keys are a byte 0x80
// followed by zeros.
constexpr std::array<std::array<std::uint8_t, 64>, 2> PUBLISHED_KEYSTREAMS{
    {{0xE3, 0xBE, 0x8F, 0xDD, 0x8B, 0xEC, 0xA2, 0xE3, 0xEA, 0x8E, 0xF9, 0x47, 0x5B, 0x29, 0xA6, 0xE7,
      0x00, 0x39, 0x51, 0xE1, 0x09, 0x7A, 0x5C, 0x38, 0xD2, 0x3B, 0x7A, 0x5F, 0xAD, 0x9F, 0x68, 0x44,
      0xB2, 0x2C, 0x97, 0x55, 0x9E, 0x27, 0x23, 0xC7, 0xCB, 0xBD, 0x3F, 0xE4, 0xFC, 0x8D, 0x9A, 0x07,
      0x44, 0x65, 0x2A, 0x83, 0xE7, 0x2A, 0x9C, 0x46, 0x18, 0x76, 0xAF, 0x4D, 0x7E, 0xF1, 0xA1, 0x17},
     {0x4D, 0xFA, 0x5E, 0x48, 0x1D, 0xA2, 0x3E, 0xA0, 0x9A, 0x31, 0x02, 0x20, 0x50, 0x85, 0x99, 0x36,
      0xDA, 0x52, 0xFC, 0xEE, 0x21, 0x80, 0x05, 0x16, 0x4F, 0x26, 0x7C, 0xB6, 0x5F, 0x5C, 0xFD, 0x7F,
      0x2B, 0x4F, 0x97, 0xE0, 0xFF, 0x16, 0x92, 0x4A, 0x52, 0xDF, 0x26, 0x95, 0x15, 0x11, 0x0A, 0x07,
      0xF9, 0xE4, 0x60, 0xBC, 0x65, 0xEF, 0x95, 0xDA, 0x58, 0xF7, 0x40, 0xB7, 0xD1, 0xDB, 0xB0, 0xAA}}};

// Runs once before the first use of the cipher. Without it, a wrongly compiled cipher would only show as a server that
// never answers.
void selftest() {
    static bool isTestDone = false;
    // The flag is set before the test runs, because the test constructs a Salsa20, whose
    // constructor calls this function again. Otherwise the calls would never end.
    if (std::exchange(isTestDone, true))
        return;
    for (std::size_t example = 0; example < PUBLISHED_KEYSTREAMS.size(); ++example) {
        std::vector<std::uint8_t> key(example == 0 ? 32 : 16);
        key[0] = 0x80;
        std::array<std::uint8_t, 64> keystream{};
        // The buffer is all zeros, so the XOR leaves the bare keystream in it.
        Salsa20(key, std::array<std::uint8_t, 8>{}, 20).inplaceTransform(keystream);
        const auto wrong = std::ranges::mismatch(keystream, PUBLISHED_KEYSTREAMS[example]).in1;
        if (wrong != keystream.end())
            throw std::logic_error(
                concat("Salsa20_expand test failed at position (", example + 1, ", ", wrong - keystream.begin(), ")"));
    }
}

} // namespace

Salsa20::Salsa20(std::span<const std::uint8_t> key, std::span<const std::uint8_t> nonce, int rounds)
    : m_rounds(rounds) {
    // The order counts: rehash() copies m_start, so key and nonce must be in place by then.
    selftest();
    setKey(key);
    setNonce(nonce);
    rehash(0);
}

void Salsa20::setKey(std::span<const std::uint8_t> key) {
    if (key.size() != 16 && key.size() != 32)
        throw std::invalid_argument("Invalid key length");
    const std::string_view constants = key.size() == 32 ? "expand 32-byte k" : "expand 16-byte k";
    // For a key of 32 bytes these are bytes 16 to 31. For one of 16 bytes it is the whole key,
    // which is thus used twice.
    const std::span<const std::uint8_t> secondHalf = key.last(16);
    for (std::size_t i = 0; i < 4; ++i) {
        // The constants go to words 0, 5, 10 and 15, and the key to words 1 to 4 and 11 to 14.
        // Words 6 and 7 are left for the nonce, 8 and 9 for the block number.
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
        // A new block is needed only at a boundary. At position 70 the offset is 6, m_block
        // already holds the block, and up to 58 bytes of it are used.
        if (offset == 0)
            makeBlock();
        const std::size_t count = std::min(BLOCK_SIZE - offset, data.size());
        for (std::size_t i = 0; i < count; ++i)
            data[i] ^= m_block[offset + i];
        m_shift += count;
        data = data.subspan(count);
    }
}

// The shift counts from the start of the keystream, not from the current position.
void Salsa20::inplaceTransform(std::span<std::uint8_t> data, std::uint64_t shift) {
    rehash(shift);
    inplaceTransform(data);
}

std::vector<std::uint8_t> Salsa20::encryptNext(std::span<const std::uint8_t> data) {
    std::vector<std::uint8_t> encrypted(data.begin(), data.end());
    const std::uint64_t blocks = (data.size() + BLOCK_SIZE - 1) / BLOCK_SIZE;
    // Each call uses up whole blocks: 100 bytes from position 0 take 2 blocks, and the next call
    // starts at 128. This is worked out first, because the calls below change m_shift.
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
    // At a boundary no block is made yet, because inplaceTransform() makes it when data comes.
    if (m_shift % BLOCK_SIZE != 0)
        makeBlock();
}

void Salsa20::makeBlock() {
    // Position 130 lies in block 2. The 64-bit number is split over two words, the lower half
    // first.
    const std::uint64_t number = m_shift / BLOCK_SIZE;
    m_input[8] = static_cast<std::uint32_t>(number);
    m_input[9] = static_cast<std::uint32_t>(number >> 32);

    Words x = m_input;
    // One pass does two rounds, so 20 rounds take 10 passes. With an odd number the last round is
    // left out: 7 gives 3 passes.
    for (int round = 0; round + 1 < m_rounds; round += 2) {
        // These four calls mix the columns of the 4 by 4 words, and the next four mix the rows.
        quarterRound(x[0], x[4], x[8], x[12]);
        quarterRound(x[5], x[9], x[13], x[1]);
        quarterRound(x[10], x[14], x[2], x[6]);
        quarterRound(x[15], x[3], x[7], x[11]);
        quarterRound(x[0], x[1], x[2], x[3]);
        quarterRound(x[5], x[6], x[7], x[4]);
        quarterRound(x[10], x[11], x[8], x[9]);
        quarterRound(x[15], x[12], x[13], x[14]);
    }
    // Adding the input keeps the rounds from being run backwards to the key. The bytes come out
    // lowest first: byte 5 is word 1 shifted right by 8.
    for (std::size_t i = 0; i < BLOCK_SIZE; ++i)
        m_block[i] = static_cast<std::uint8_t>((x[i / 4] + m_input[i / 4]) >> i % 4 * 8);
}

} // namespace quintfell
