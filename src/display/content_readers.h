#pragma once

namespace quintfell {

// Registers the readers for composite and skeletal animations and for particles. Call this once, before any resource is
// read.
void registerDisplayReaders();

} // namespace quintfell
