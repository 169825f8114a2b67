#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// A font of the building machine, by family and style, which the game then carries with it.
std::vector<Resource> readFont(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
