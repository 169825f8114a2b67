#pragma once

#include <cstdint>
#include <span>

namespace quintfell {

// The resources that are compiled into the program, for the time before any pack has loaded. They are one AMF3 value: a
// map from class name to a map from resource name to a text or an asset {kind, data, desc}. Empty unless the program
// has its own definition, which the packer writes.
std::span<const std::uint8_t> compiledInPack();

} // namespace quintfell
