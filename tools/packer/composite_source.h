#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// An animation of cut-out pictures: each part has key frames for its place, size, angle and opacity. The game gets one
// row of finished placements for each frame.
std::vector<Resource> readComposite(const SourceFile& file, const ResourceContext& context);

// Several in one file, each under its name, so that they can share their parts.
std::vector<Resource> readComposites(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
