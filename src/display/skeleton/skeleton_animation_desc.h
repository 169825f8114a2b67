#pragma once

#include "core/serialization/byte_reader.h"
#include "display/skeleton/skeleton_data.h"
#include "resources/res_handler.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// A skeleton with its animations, and the names of the pictures that it shows. They are resources of their own.
class SkeletonAnimationDesc : public ResContent {
public:
    // Throws DataError.
    explicit SkeletonAnimationDesc(ByteReader& in);

    const std::shared_ptr<const SkeletonData>& skeleton() const { return m_skeleton; }

    // In the order in which the skeleton counts its regions.
    const std::vector<std::string>& regionResources() const { return m_regionResources; }

private:
    std::vector<std::string> m_regionResources;
    std::shared_ptr<const SkeletonData> m_skeleton;
};

} // namespace quintfell
