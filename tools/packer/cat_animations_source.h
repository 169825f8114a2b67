#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// A table of cat animations. A row names a skeletal animation once; its description lists that animation for every
// skin of the figure, as the species of the same name.
std::vector<Resource> readCatAnimations(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
