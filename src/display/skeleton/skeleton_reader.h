#pragma once

#include "core/serialization/value.h"
#include "display/skeleton/skeleton_data.h"

#include <string>
#include <vector>

namespace quintfell {

// Reads a skeleton from the value of a resource. The attachments show the given regions. Without `withMeshes`, only
// rectangular attachments are kept. Throws DataError.
SkeletonData readSkeleton(const Value& tree, const std::vector<std::string>& regions, bool withMeshes);

} // namespace quintfell
