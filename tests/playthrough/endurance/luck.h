#pragma once

#include <cstdint>
#include <iterator>
#include <random>

namespace quintfell {

// Makes the choices of a random story. They only depend on the seed, and are the same with every standard library.
class Luck {
public:
    explicit Luck(std::uint32_t seed) : m_dice(seed) {}

    // Returns a number from 0 up to, but not including, the number of sides.
    int roll(std::size_t sides) { return static_cast<int>(m_dice() % sides); }
    bool oneIn(std::size_t cases) { return roll(cases) == 0; }

    // Returns one of the choices. There must be at least one.
    auto& pick(auto& choices) { return *std::next(std::begin(choices), roll(std::size(choices))); }

private:
    std::mt19937 m_dice;
};

} // namespace quintfell
