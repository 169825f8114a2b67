#pragma once

#include <cstdint>
#include <iterator>
#include <random>

namespace quintfell {

// The choices of a random story. They follow from the seed alone, with any standard library.
class Luck {
public:
    explicit Luck(std::uint32_t seed) : m_dice(seed) {}

    // From 0 up to, not including, the sides.
    int roll(std::size_t sides) { return static_cast<int>(m_dice() % sides); }
    bool oneIn(std::size_t cases) { return roll(cases) == 0; }

    // There must be something to choose from.
    auto& pick(auto& choices) { return *std::next(std::begin(choices), roll(std::size(choices))); }

private:
    std::mt19937 m_dice;
};

} // namespace quintfell
