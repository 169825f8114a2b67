#pragma once

#include "tools/packer/resource.h"

namespace quintfell {

// Reads a figure with joints: its bones, the pictures on them, and its animations with key frames. The pictures are in
// the folder with the same name. Each is drawn around its joint, so the source doesn't contain their places. Each
// animation also becomes a separate resource, so that it can be played by name. Each skin makes a separate skeleton.
std::vector<Resource> readSkeleton(const SourceFile& file, const ResourceContext& context);

} // namespace quintfell
