#include "display/skeleton/skeleton_animation_desc.h"

#include "core/serialization/amf3.h"
#include "core/text/concat.h"
#include "display/skeleton/skeleton_reader.h"

namespace quintfell {

static constexpr std::int32_t MAGIC_NUMBER = 685;

SkeletonAnimationDesc::SkeletonAnimationDesc(ByteReader& in) {
    if (in.i32() != MAGIC_NUMBER)
        in.fail("no skeletal animation");
    const std::string baseName = in.text(in.u16());
    const Value tree = readAmf3(in);
    std::vector<std::string> regions(in.count(in.i32(), 2));
    for (std::string& region : regions) {
        region = in.text(in.u16());
        m_regionResources.push_back(concat(baseName, "_", region));
    }
    const bool renderMesh = in.u8() != 0;
    m_skeleton = std::make_shared<const SkeletonData>(readSkeleton(tree, regions, renderMesh));
}

} // namespace quintfell
