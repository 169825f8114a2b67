#pragma once

namespace quintfell {

// Teaches the resources to read what moves: composite and skeletal animations and particles. Called once, before the
// first resource is read.
void registerDisplayReaders();

} // namespace quintfell
