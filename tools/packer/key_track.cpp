#include "tools/packer/key_track.h"

#include "core/text/concat.h"

#include <algorithm>
#include <map>

namespace quintfell {

const Easing* Easing::find(std::string_view name) {
    static const std::map<std::string_view, Easing> EASINGS{
        {"linear", {{0.25, 0.25, 0.75, 0.75}}}, {"smooth", {{0.37, 0, 0.63, 1}}},    {"in", {{0.45, 0, 0.9, 0.65}}},
        {"out", {{0.1, 0.35, 0.55, 1}}},        {"back", {{0.34, 1.4, 0.64, 1.15}}}, {"step", {{}, true}},
    };
    const auto found = EASINGS.find(name);
    return found == EASINGS.end() ? nullptr : &found->second;
}

static double curve(double first, double second, double t) {
    return 3 * (1 - t) * (1 - t) * t * first + 3 * (1 - t) * t * t * second + t * t * t;
}

double Easing::at(double phase) const {
    if (phase <= 0 || phase >= 1)
        return phase < 1 ? 0 : 1;
    if (isStep)
        return 0;
    double low = 0;
    double high = 1;
    for (int i = 0; i < 30; ++i) {
        const double middle = (low + high) / 2;
        (curve(handles[0], handles[2], middle) < phase ? low : high) = middle;
    }
    return curve(handles[1], handles[3], low);
}

double readFrame(const SourceNode& node, std::optional<double> last) {
    const double frame = node.number();
    if (frame < 0)
        node.fail("a key can't come before frame 0");
    if (last && frame <= *last)
        node.fail("a key must come later than the one before it");
    return frame;
}

static KeyTrack::Key readKey(const SourceNode& node, std::size_t numbers, std::optional<double> last) {
    std::vector<SourceNode> parts = node.elements();
    const Easing* easing = Easing::find("smooth");
    if (parts.size() == numbers + 2) {
        easing = Easing::find(parts.back().text());
        if (!easing)
            parts.back().fail(concat("unknown easing '", parts.back().text(), "'"));
        parts.pop_back();
    }
    if (parts.size() != numbers + 1)
        node.fail(concat("a key is a frame and ", numbers, numbers == 1 ? " number" : " numbers"));
    KeyTrack::Key key{readFrame(parts[0], last), {}, *easing};
    for (std::size_t i = 1; i < parts.size(); ++i)
        key.values.push_back(parts[i].number());
    return key;
}

KeyTrack::KeyTrack(const SourceNode& node, std::size_t numbers) {
    if (node.isScalar()) {
        m_keys.push_back({0, std::vector<double>(numbers, node.number()), {}});
        return;
    }
    std::optional<double> last;
    for (const SourceNode& element : node.elements()) {
        m_keys.push_back(readKey(element, numbers, last));
        last = m_keys.back().frame;
    }
    if (m_keys.empty())
        node.fail("a value needs at least one key");
}

double KeyTrack::at(double frame) const {
    const auto next = std::find_if(m_keys.begin(), m_keys.end(), [&](const Key& key) { return key.frame > frame; });
    if (next == m_keys.begin())
        return next->values[0];
    const Key& last = *std::prev(next);
    if (next == m_keys.end())
        return last.values[0];
    const double phase = last.easing.at((frame - last.frame) / (next->frame - last.frame));
    return last.values[0] + (next->values[0] - last.values[0]) * phase;
}

} // namespace quintfell
