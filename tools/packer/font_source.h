#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Reads a font of the computer that runs the build, by family and style. The packed resource contains the font.
std::vector<Resource> readFont(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
