#pragma once

#include "core/serialization/value.h"
#include "platform/picture/bitmap.h"

#include <string>

namespace quintfell {

// What the worker makes of the file of a page. A compressed page goes to the GPU as it is, where that can read it.
struct DecodedPage {
    enum class Format { PICTURE, ASTC, ASTC_FOR_GPU };

    Bitmap pixels;
    Bitmap reducedCopy; // stands in while the pixels are on their way back
    Value compressed;
    std::string error;

    static DecodedPage read(const Value& file, Format format);
};

} // namespace quintfell
