#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Makes a sound from the voices in its description. Each voice is a tone or a noise with its own start, length and
// volume; a tone also has a pitch.
std::vector<Resource> synthesizeSound(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
