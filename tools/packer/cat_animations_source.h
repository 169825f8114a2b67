#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Reads a table of cat animations. A row names a skeletal animation once. The resource then contains that animation for
// every skin of the figure. A skin stands for the species of the same name.
std::vector<Resource> readCatAnimations(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
