#pragma once

#include "tools/packer/source_node.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

// The course of a value between two key frames: a curve from (0, 0) to (1, 1) with two control points, or one jump at
// the end.
struct Easing {
    std::array<double, 4> handles{};
    bool isStep = false;

    // Finds "linear", "smooth" (slow at both ends), "in", "out", "back" (moves slightly beyond the end and returns) or
    // "step". Returns null for any other name.
    static const Easing* find(std::string_view name);

    double at(double phase) const;
};

// Reads the frame of a key. It must be later than that of the previous key, if there is one.
double readFrame(const SourceNode& node, std::optional<double> last);

// The key frames of a value. Each is written as [frame, number..., easing]. The easing applies until the next key; the
// default is "smooth". A number instead of the list applies to all frames.
class KeyTrack {
public:
    struct Key {
        double frame;
        std::vector<double> values;
        Easing easing;
    };

    explicit KeyTrack(double constant) : m_keys{{0, {constant}, {}}} {}

    // `numbers` is the count of numbers in each key.
    KeyTrack(const SourceNode& node, std::size_t numbers);

    const std::vector<Key>& keys() const { return m_keys; }

    double at(double frame) const;

private:
    std::vector<Key> m_keys;
};

} // namespace quintfell
