#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Reads the settings of a particle emitter. The packed resource contains them as XML.
std::vector<Resource> readEmitter(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
