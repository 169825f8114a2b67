#pragma once

#include "core/serialization/value.h"
#include "platform/picture/bitmap.h"

#include <string>

namespace quintfell {

// The decoded file of a page, as the worker returns it. A compressed page stays compressed if the GPU can read it.
struct DecodedPage {
    enum class Format { PICTURE, ASTC, ASTC_FOR_GPU };

    Bitmap pixels;
    Bitmap reducedCopy; // shown while the real pixels are being decoded again
    Value compressed;
    std::string error;

    static DecodedPage read(const Value& file, Format format);
};

} // namespace quintfell
