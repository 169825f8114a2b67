#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <string>

namespace quintfell {

// Random numbers that follow from one seed, the same on every device: the minimal standard generator of Park and
// Miller, each step folded to one byte. The road of the map, generated players and the choice among sounds are drawn
// from it.
class LCRandom {
public:
    explicit LCRandom(std::uint32_t seed = 0) : m_seed(seed) {}

    std::uint32_t seed() const { return m_seed; }

    // Starts the sequence that belongs to the seed.
    void setSeed(std::uint32_t seed) { m_seed = seed; }

    // 31 random bits.
    std::uint32_t random();

    // From low up to, not including, hi. An empty range gives low and still takes its share of the sequence.
    std::int32_t range32(std::int32_t low, std::int32_t hi);
    std::int64_t range64(std::int64_t low, std::int64_t hi);

    // The byte that the first step from this seed gives.
    static std::uint8_t hashByte(std::uint32_t value);

private:
    std::uint32_t m_seed;
};

// A generator with a long period, filled from an LCRandom: the Mersenne Twister without its last step, the tempering.
// Whoever has seen enough of it knows the rest, so secrets come from fillSecurely() instead. Ranges that end below
// their start are refused with an exception.
class MTRandom {
public:
    // One that isn't filled gives 0 for ever.
    explicit MTRandom(std::uint32_t lcSeed = 0, bool isFilled = true);

    std::uint32_t random();
    std::int32_t range32(std::int32_t low, std::int32_t hi);
    std::int64_t range64(std::int64_t low, std::int64_t hi);

private:
    void twist();

    std::array<std::uint32_t, 624> m_words{};
    std::size_t m_next = 0;
};

// Single draws. Only rangeBySeed() can be repeated: it depends on its arguments alone.
namespace RandomUtils {

// True in so many of 100 cases.
bool roll(int percent);
std::int32_t rangeBySeed(std::uint32_t seed, std::int32_t min, std::int32_t max);
double numberRange(double min, double max);
std::string chooseString(std::span<const std::string> texts);

// For tests: where the draws without a seed come from, as numbers from 0 up to 1. Nothing brings chance back.
void replace(std::function<double()> source);

} // namespace RandomUtils

} // namespace quintfell
