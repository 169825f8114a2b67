#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <string>

namespace quintfell {

// Random numbers that depend only on the seed and are the same on every device. This is the minimal standard generator
// of Park and Miller, with each step folded to one byte. It draws the road of the map, generated players and the choice
// among sounds. With the seed 0 it returns the same number every time.
class LCRandom {
public:
    explicit LCRandom(std::uint32_t seed = 0) : m_seed(seed) {}

    std::uint32_t seed() const { return m_seed; }

    // Starts the sequence of this seed.
    void setSeed(std::uint32_t seed) { m_seed = seed; }

    // Returns 31 random bits.
    std::uint32_t random();

    // Returns a number that is at least low and below hi. An empty range returns low, but also advances the sequence.
    std::int32_t range32(std::int32_t low, std::int32_t hi);
    std::int64_t range64(std::int64_t low, std::int64_t hi);

    // Returns the first byte of the sequence with this seed.
    static std::uint8_t hashByte(std::uint32_t value);

private:
    std::uint32_t m_seed;
};

// A generator with a long period: the Mersenne Twister without its last step, the tempering, seeded from an LCRandom.
// Its numbers can be predicted from earlier ones, so use fillSecurely() for secrets. A range that ends below its start
// throws an exception.
class MTRandom {
public:
    // A generator with isFilled = false returns only 0.
    explicit MTRandom(std::uint32_t lcSeed = 0, bool isFilled = true);

    std::uint32_t random();
    std::int32_t range32(std::int32_t low, std::int32_t hi);
    std::int64_t range64(std::int64_t low, std::int64_t hi);

private:
    void twist();

    std::array<std::uint32_t, 624> m_words{};
    std::size_t m_next = 0;
};

// Single random numbers. Only rangeBySeed() gives the same result again, because it depends on its arguments alone.
namespace RandomUtils {

// Returns true with the given probability in percent.
bool roll(int percent);
std::int32_t rangeBySeed(std::uint32_t seed, std::int32_t min, std::int32_t max);
double numberRange(double min, double max);
std::string chooseString(std::span<const std::string> texts);

// For tests: replaces the source of the numbers without a seed. The function must return numbers that are at least 0
// and below 1. An empty function restores the random source.
void replace(std::function<double()> source);

} // namespace RandomUtils

} // namespace quintfell
