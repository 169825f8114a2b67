#pragma once

#include "core/serialization/byte_reader.h"
#include "display/skeleton/skeleton_data.h"
#include "resources/res_handler.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// A skeleton with its animations and the names of its pictures, which are separate resources.
class SkeletonAnimationDesc : public ResContent {
public:
    // Throws DataError for invalid data.
    explicit SkeletonAnimationDesc(ByteReader& in);

    const std::shared_ptr<const SkeletonData>& skeleton() const { return m_skeleton; }

    // The ids of the pictures, in the order of the skeleton's regions.
    const std::vector<std::string>& regionResources() const { return m_regionResources; }

private:
    std::vector<std::string> m_regionResources;
    std::shared_ptr<const SkeletonData> m_skeleton;
};

} // namespace quintfell
