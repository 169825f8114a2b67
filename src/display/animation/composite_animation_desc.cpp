#include "display/animation/composite_animation_desc.h"

#include "core/serialization/amf3.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

static constexpr std::int32_t COMPOSITE_MAGIC_NUMBER = 429;

// Limits are needed because packs hold this data compressed: a small file could ask for any amount of memory.
static constexpr std::size_t MOST_PARTS = 4096;
static constexpr std::size_t LONGEST_PART_NAME = 1000;
static constexpr std::size_t MOST_PLACEMENTS = 1'000'000;

const Transform* CompositeAnimationDesc::transformOrNull(int frame, int part) const {
    if (frame < 0 || frame >= m_totalFrames || part < 0 || part >= static_cast<int>(m_parts.size()))
        return nullptr;
    const Transform& placement = m_placements[static_cast<std::size_t>(frame) * m_parts.size() + part];
    return placement.alpha() == 0 ? nullptr : &placement;
}

Point CompositeAnimationDesc::offsetPointByFrameIndex(Point point, int frame, int part) const {
    const Transform* placement = transformOrNull(frame, part);
    return placement ? point + Point{placement->extractX(), placement->extractY()} : point;
}

CompositeAnimationDesc CompositeAnimationDesc::initFromTransform(bool cyclic, std::vector<std::string> parts,
                                                                 std::vector<Transform> placements) {
    CompositeAnimationDesc desc;
    const std::size_t frames = (placements.size() + parts.size() - 1) / parts.size();
    placements.resize(frames * parts.size(), Transform().setAlpha(0));
    desc.m_cyclic = cyclic;
    desc.m_parts = std::move(parts);
    desc.m_placements = std::move(placements);
    desc.m_totalFrames = static_cast<int>(frames);
    return desc;
}

static Value::Numbers readNumbers(ByteReader& in) {
    const Value value = readAmf3(in);
    if (!value.isNumbers())
        in.fail("a packed list of numbers was expected");
    Value::Numbers numbers = value.numbers();
    if (!std::all_of(numbers.begin(), numbers.end(), [](double number) { return std::isfinite(number); }))
        in.fail("a list with something that is no number");
    return numbers;
}

// The placements are stored as one list of numbers. A hidden part is a single 0. A visible part has the seven numbers
// of a transform, which begin with an alpha other than 0. A second list contains the start of each frame.
CompositeAnimationDesc::CompositeAnimationDesc(ByteReader& in) {
    if (in.i32() != COMPOSITE_MAGIC_NUMBER)
        in.fail("no composite animation");
    in.i32(); // the number of frames, which follows from the second list too
    m_cyclic = in.u8() != 0;
    const std::size_t parts = in.count(in.i32(), 2);
    if (parts > MOST_PARTS)
        in.fail("too many parts");
    while (m_parts.size() < parts)
        if (m_parts.emplace_back(in.text(in.u16())).size() > LONGEST_PART_NAME)
            in.fail("the name of a part is too long");
    const Value::Numbers numbers = readNumbers(in);
    const Value::Numbers offsets = readNumbers(in);
    if (offsets.size() * parts > MOST_PLACEMENTS)
        in.fail("too many frames");
    m_totalFrames = static_cast<int>(offsets.size());

    std::span<const double> rest(numbers);
    for (const double offset : offsets) {
        if (offset != static_cast<double>(numbers.size() - rest.size()))
            in.fail("a frame that doesn't begin where the one before it ends");
        for (std::size_t part = 0; part < m_parts.size(); ++part) {
            const bool hidden = !rest.empty() && rest[0] == 0;
            const std::size_t length = hidden ? 1 : Transform::RAW_LENGTH;
            if (rest.size() < length)
                in.fail("a frame that lacks a part");
            m_placements.push_back(hidden ? Transform().setAlpha(0)
                                          : Transform::fromRaw(rest.first<Transform::RAW_LENGTH>()));
            rest = rest.subspan(length);
        }
    }
}

} // namespace quintfell
