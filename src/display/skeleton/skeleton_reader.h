#pragma once

#include "core/serialization/value.h"
#include "display/skeleton/skeleton_data.h"

#include <string>
#include <vector>

namespace quintfell {

// Makes a skeleton of the tree of values that a resource holds. Its attachments show the named regions; without meshes
// only the rectangular ones are kept. Throws DataError.
SkeletonData readSkeleton(const Value& tree, const std::vector<std::string>& regions, bool withMeshes);

} // namespace quintfell
