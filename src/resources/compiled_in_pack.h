#pragma once

#include <cstdint>
#include <span>

namespace quintfell {

// The resources that the program carries in itself, for the time before any pack is there: one AMF3 value, a map from
// class name to resource name to a text or to an asset {kind, data, desc}. Empty unless the program brings a definition
// of its own, which the packer writes.
std::span<const std::uint8_t> compiledInPack();

} // namespace quintfell
