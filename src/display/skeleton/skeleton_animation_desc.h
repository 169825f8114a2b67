#pragma once

#include "core/serialization/byte_reader.h"
#include "display/skeleton/skeleton_data.h"
#include "resources/res_handler.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A skeleton with its animations, and the names of the pictures that it shows. They are resources of their own.
class SkeletonAnimationDesc : public ResContent {
public:
    // The stored form, not compressed. Reading throws DataError.
    explicit SkeletonAnimationDesc(ByteReader& in);
    static Value::Bytes write(std::string_view baseName, const Value& skeleton, const std::vector<std::string>& regions,
                              bool renderMesh);

    const std::shared_ptr<const SkeletonData>& skeleton() const { return m_skeleton; }

    // In the order in which the skeleton counts its regions.
    const std::vector<std::string>& regionResources() const { return m_regionResources; }

private:
    std::vector<std::string> m_regionResources;
    std::shared_ptr<const SkeletonData> m_skeleton;
};

} // namespace quintfell
