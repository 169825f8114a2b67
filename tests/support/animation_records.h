/*
 * Builds the bytes of composite animations, skeletons and particles, for tests to register as
 * binary resources. Each function fills one ByteWriter from front to back: a fixed start, then
 * names and counts, with number lists and the skeleton's description appended as AMF3. The order
 * of the writes is the format.
 */
#pragma once

#include "core/math/transform.h"
#include "core/serialization/amf3.h"
#include "core/serialization/byte_writer.h"

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

inline const Transform HIDDEN = Transform().setAlpha(0);

// Records of animations and particles, in the packer's format.

// The placements are listed frame by frame, and within a frame part by part. An alpha of 0 hides the part.
inline Value::Bytes compositeRecord(bool cyclic, const std::vector<std::string>& parts,
                                    const std::vector<Transform>& placements) {
    Value::Numbers numbers;
    std::vector<std::int32_t> offsets;
    for (std::size_t i = 0; i < placements.size(); ++i) {
        // A visible part takes seven numbers and a hidden one a single 0, so frames differ in
        // length and each needs its offset. One part that is shown, hidden and shown again gives
        // the offsets 0, 7 and 8.
        if (i % parts.size() == 0)
            offsets.push_back(static_cast<std::int32_t>(numbers.size()));
        const Matrix& m = placements[i].matrix();
        if (placements[i].alpha() == 0)
            numbers.push_back(0);
        else
            numbers.insert(numbers.end(), {placements[i].alpha(), m.a, m.b, m.c, m.d, m.tx, m.ty});
    }
    ByteWriter out;
    out.i32(429);
    out.i32(offsets.size());
    out.u8(cyclic);
    out.i32(parts.size());
    for (const std::string& part : parts)
        out.shortText(part);
    writeAmf3(std::move(numbers), out.data);
    writeAmf3Integers(offsets, out.data);
    // A plain return would copy the bytes, since a member is not moved by itself.
    return std::move(out.data);
}

inline Value::Bytes skeletonRecord(std::string_view baseName, const Value& skeleton,
                                   const std::vector<std::string>& regions, bool withMeshes = false) {
    ByteWriter out;
    out.i32(685);
    out.shortText(baseName);
    writeAmf3(skeleton, out.data);
    out.i32(regions.size());
    for (const std::string& region : regions)
        out.shortText(region);
    out.u8(withMeshes);
    return std::move(out.data);
}

inline Value::Bytes particlesRecord(std::string_view xml) {
    ByteWriter out;
    for (const char letter : {'P', 'E', 'X'})
        out.u8(letter);
    out.shortText(xml);
    return std::move(out.data);
}

} // namespace quintfell
