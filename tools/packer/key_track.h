#pragma once

#include "tools/packer/source_node.h"

#include <array>
#include <string>
#include <vector>

namespace quintfell {

// How a value goes from one key frame to the next: a curve from (0, 0) to (1, 1) with two handles, or one jump at the
// end.
struct Easing {
    std::array<double, 4> handles{};
    bool isStep = false;

    // "linear", "smooth" (slow at both ends), "in", "out", "back" (a little too far, then home) or "step".
    static const Easing* find(std::string_view name);

    double at(double phase) const;
};

// The key frames of a value, written as [frame, number..., easing]. The easing leads to the next key and is "smooth"
// when left out. A number in place of the list stands for all frames.
class KeyTrack {
public:
    struct Key {
        double frame;
        std::vector<double> values;
        Easing easing;
    };

    explicit KeyTrack(double constant) : m_keys{{0, {constant}, {}}} {}

    // Every key has so many numbers.
    KeyTrack(const SourceNode& node, std::size_t numbers);

    const std::vector<Key>& keys() const { return m_keys; }

    double at(double frame) const;

private:
    std::vector<Key> m_keys;
};

} // namespace quintfell
