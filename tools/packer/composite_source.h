#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Reads an animation of cut-out pictures. Each part has key frames for its place, size, angle and opacity. The packed
// resource contains the computed placements for each frame.
std::vector<Resource> readComposite(const SourceFile& file, const ResourceContext& context);

// Reads several animations from one file, each under its name. They can share parts by YAML anchors.
std::vector<Resource> readComposites(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
