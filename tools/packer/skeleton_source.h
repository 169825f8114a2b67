#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// A jointed figure: bones, the pictures that hang on them, and its animations in key frames. The pictures stand in the
// folder of the same name, each drawn around the joint that it turns on, so that nothing here has to say where it goes.
// Each animation also becomes a resource of its own, for those who play it by name. Each skin makes a skeleton
// of its own.
std::vector<Resource> readSkeleton(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
