/*
 * Reads a skeleton resource in the order of its bytes: magic number, base name, AMF3 tree, region
 * names and a flag. Each read starts where the last one ended, so none can be moved or dropped.
 */
#include "display/skeleton/skeleton_animation_desc.h"

#include "core/serialization/amf3.h"
#include "core/text/concat.h"
#include "display/skeleton/skeleton_reader.h"

namespace quintfell {

static constexpr std::int32_t SKELETON_MAGIC_NUMBER = 685;

// Limits are needed because packs hold this data compressed, and because the base name is copied for each region.
static constexpr std::size_t MOST_REGIONS = 4096;
static constexpr std::size_t LONGEST_RESOURCE_NAME = 1000;

SkeletonAnimationDesc::SkeletonAnimationDesc(ByteReader& in) {
    if (in.i32() != SKELETON_MAGIC_NUMBER)
        in.fail("no skeletal animation");
    const std::string baseName = in.text(in.u16());
    const Value tree = readAmf3(in);
    const std::size_t count = in.count(in.i32(), 2);
    if (count > MOST_REGIONS)
        in.fail("too many regions");
    std::vector<std::string> regions(count);
    for (std::string& region : regions) {
        region = in.text(in.u16());
        // A base name "hero" and a region "arm" give the id "hero_arm". Both lists keep the same
        // order, so one index fits both.
        if (m_regionResources.emplace_back(concat(baseName, "_", region)).size() > LONGEST_RESOURCE_NAME)
            in.fail("the name of a region is too long");
    }
    const bool renderMesh = in.u8() != 0;
    m_skeleton = std::make_shared<const SkeletonData>(readSkeleton(tree, regions, renderMesh));
}

} // namespace quintfell
