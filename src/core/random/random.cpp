/*
 * Draws repeatable numbers from a seed and single ones from a random source. The linear generator
 * builds each number from four steps, one byte per step. The larger one fills its words from it
 * and mixes them in place whenever all are used up. The functions without a seed share one source
 * for the whole program, which replace() can exchange.
 */
#include "core/random/random.h"

#include "core/logger/logger.h"

#include <random>
#include <stdexcept>

namespace quintfell {

namespace {

constexpr std::int32_t MODULUS = 0x7FFFFFFF;
constexpr std::uint32_t LOW_31_BITS = 0x7FFFFFFF;

// Returns 16807 * state mod 2^31 - 1, computed within 32 bits. Also accepts states that the sequence itself never
// reaches.
std::uint32_t nextState(std::uint32_t state) {
    // Schrage's method: 127773 * 16807 + 2836 = 2^31 - 1, so neither product overflows 32 signed
    // bits. The state 1 gives 16807.
    const auto high = static_cast<std::int32_t>(state / 127773);
    const auto low = static_cast<std::int32_t>(state % 127773);
    const std::int32_t next = 16807 * low - 2836 * high;
    // The result stays between 1 and 2^31 - 1. The state 0 becomes 2^31 - 1, which then maps to
    // itself.
    return static_cast<std::uint32_t>(next > 0 ? next : next + MODULUS);
}

std::uint8_t folded(std::uint32_t state) {
    return static_cast<std::uint8_t>(state ^ state >> 8 ^ state >> 16 ^ state >> 24);
}

std::int64_t drawRange64(auto& generator, std::int64_t low, std::int64_t hi) {
    // A statement of its own, because | doesn't fix the order in which its operands are drawn. The
    // first draw is the upper half.
    const std::uint64_t first = generator.random();
    const std::uint64_t drawn = first << 32 | generator.random();
    const std::uint64_t width = static_cast<std::uint64_t>(hi) - static_cast<std::uint64_t>(low);
    return width == 0 ? low : static_cast<std::int64_t>(static_cast<std::uint64_t>(low) + drawn % width);
}

void refuseBackwards(std::int64_t low, std::int64_t hi) {
    if (hi < low)
        throw std::invalid_argument("hi < low");
}

std::function<double()> replacedDraws;

// Returns a random number that is at least 0 and below 1.
double uniform() {
    if (replacedDraws)
        return replacedDraws();
    static std::mt19937 generator{std::random_device()()};
    return std::uniform_real_distribution<>()(generator);
}

} // namespace

std::uint32_t LCRandom::random() {
    std::uint32_t value = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        m_seed = nextState(m_seed);
        value |= static_cast<std::uint32_t>(folded(m_seed)) << shift;
    }
    return value & LOW_31_BITS;
}

std::int32_t LCRandom::range32(std::int32_t low, std::int32_t hi) {
    const auto drawn = static_cast<std::int32_t>(random());
    // Subtracting as unsigned can't overflow. From -5 to 5 the width is 10, so a draw of 23 gives
    // -5 + 3 = -2.
    const auto width = static_cast<std::int32_t>(static_cast<std::uint32_t>(hi) - static_cast<std::uint32_t>(low));
    return width == 0 ? low : static_cast<std::int32_t>(static_cast<std::uint32_t>(low) + drawn % width);
}

std::int64_t LCRandom::range64(std::int64_t low, std::int64_t hi) {
    return drawRange64(*this, low, hi);
}

std::uint8_t LCRandom::hashByte(std::uint32_t value) {
    return folded(nextState(value));
}

MTRandom::MTRandom(std::uint32_t lcSeed, bool isFilled) {
    if (!isFilled)
        return;
    LCRandom seeds(lcSeed);
    for (std::uint32_t& word : m_words)
        word = seeds.random();
}

std::uint32_t MTRandom::random() {
    // The words from the constructor are themselves the first 624 numbers. The first twist comes
    // after them.
    if (m_next == m_words.size())
        twist();
    return m_words[m_next++] & LOW_31_BITS;
}

void MTRandom::twist() {
    const std::size_t size = m_words.size();
    for (std::size_t i = 0; i < size; ++i) {
        const std::uint32_t joined = (m_words[i] & ~LOW_31_BITS) | (m_words[(i + 1) % size] & LOW_31_BITS);
        // The rising order matters: from i = 227 on, the word 397 places ahead wraps round to one
        // that is already new.
        m_words[i] = m_words[(i + 397) % size] ^ joined >> 1 ^ ((joined & 1) != 0 ? 0x9908B0DF : 0);
    }
    m_next = 0;
}

std::int32_t MTRandom::range32(std::int32_t low, std::int32_t hi) {
    // Checked before the draw, so a refused range doesn't advance the sequence.
    refuseBackwards(low, hi);
    const std::uint32_t drawn = random();
    const std::uint32_t width = static_cast<std::uint32_t>(hi) - static_cast<std::uint32_t>(low);
    return width == 0 ? low : static_cast<std::int32_t>(static_cast<std::uint32_t>(low) + drawn % width);
}

std::int64_t MTRandom::range64(std::int64_t low, std::int64_t hi) {
    refuseBackwards(low, hi);
    return drawRange64(*this, low, hi);
}

void RandomUtils::replace(std::function<double()> source) {
    replacedDraws = std::move(source);
}

bool RandomUtils::roll(int percent) {
    // A draw is at least 0 and below 1, so 100 always succeeds and 0 never does.
    return uniform() < percent / 100.0;
}

std::int32_t RandomUtils::rangeBySeed(std::uint32_t seed, std::int32_t min, std::int32_t max) {
    return LCRandom(seed).range32(min, max);
}

double RandomUtils::numberRange(double min, double max) {
    return (max - min) * uniform() + min;
}

std::string RandomUtils::chooseString(std::span<const std::string> texts) {
    if (texts.empty()) {
        Logger::error("[RandomUtils] can't choose string from empty vector");
        return "<error>";
    }
    // With three texts, a draw of 0.5 gives 1.5 and so the index 1.
    return texts[static_cast<std::size_t>(uniform() * static_cast<double>(texts.size()))];
}

} // namespace quintfell
