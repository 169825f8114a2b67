#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Makes a sound from its description: a few voices, each a tone or a hiss with its own pitch, length and loudness.
std::vector<Resource> synthesizeSound(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
