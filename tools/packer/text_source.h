#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Reads a table of texts. Each name has either one text for all languages or one for each language.
std::vector<Resource> readTexts(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
