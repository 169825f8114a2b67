#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// A table of texts: each name with one text for all languages, or one for each.
std::vector<Resource> readTexts(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
