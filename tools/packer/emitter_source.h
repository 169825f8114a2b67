#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// The settings of a particle emitter, in XML.
std::vector<Resource> readEmitter(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
