/*
 * Parses the SVG bytes into a Drawing when the clip is built, and makes no pixels yet.
 */
#include "resources/vector_clip.h"

#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"
#include "platform/picture/drawing.h"

namespace quintfell {

VectorClip::VectorClip(std::string clipName, std::span<const std::uint8_t> svg, double pixelsPerUnit)
    : name(std::move(clipName)),
      drawing(std::make_shared<Drawing>(std::string_view(reinterpret_cast<const char*>(svg.data()), svg.size()))),
      scale(pixelsPerUnit) {
    // The negated test also rejects NaN, for which `scale <= 0` would be false.
    if (!(scale > 0))
        throw DataError(concat("impossible scale ", scale));
}

} // namespace quintfell
