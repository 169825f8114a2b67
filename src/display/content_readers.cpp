/*
 * Pairs a class name and a signature with a function that parses the bytes through a ByteReader
 * into a shared, constant object, for three kinds of content.
 */
#include "display/content_readers.h"

#include "display/animation/composite_animation_desc.h"
#include "display/particles/particles_config_desc.h"
#include "display/skeleton/skeleton_animation_desc.h"
#include "resources/content_reader.h"

namespace quintfell {

template <class Content>
static void add(std::string className, std::string signature) {
    addContentReader({std::move(className), std::move(signature), [](std::span<const std::uint8_t> data) {
                          ByteReader in(data);
                          return std::make_shared<const Content>(in);
                      }});
}

void registerDisplayReaders() {
    // A string made from a plain literal would end at the leading zero byte, so the signature is
    // given as a list of characters.
    add<CompositeAnimationDesc>("CompositeAnimationDesc", {0, 0, 1, '\xAD'});
    add<SkeletonAnimationDesc>("SkeletonAnimationDesc", {0, 0, 2, '\xAD'});
    add<ParticlesConfigDesc>("ParticlesConfigDesc", "PEX");
}

} // namespace quintfell
