#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Makes a sound from its description. It consists of a few voices, each a tone or a noise with its own pitch, length
// and volume.
std::vector<Resource> synthesizeSound(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
