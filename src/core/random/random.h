#pragma once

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

    // 31 random bits.
    std::uint32_t random();

    // From low up to, not including, hi. An empty range gives low and still takes its share of the sequence.
    std::int32_t range32(std::int32_t low, std::int32_t hi);

    // The byte that the first step from this seed gives.
    static std::uint8_t hashByte(std::uint32_t value);

private:
    std::uint32_t m_seed;
};

// Single draws that can't be repeated.
namespace RandomUtils {

double numberRange(double min, double max);
std::string chooseString(std::span<const std::string> texts);

// For tests: where the draws without a seed come from, as numbers from 0 up to 1. Nothing brings chance back.
void replace(std::function<double()> source);

} // namespace RandomUtils

} // namespace quintfell
