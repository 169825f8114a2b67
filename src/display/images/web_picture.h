#pragma once

#include "core/serialization/value.h"
#include "graphics/frame.h"
#include "platform/picture/bitmap.h"

#include <string>

namespace quintfell {

// A picture file from the web and its pixels. Another player may have chosen the picture, so its size is limited. It is
// decoded by the Worker, so that it doesn't delay a frame.
struct WebPicture {
    // Decodes the file. Never throws: an invalid or too large picture sets `fault` instead.
    static WebPicture decode(Value file);

    // Makes a texture page of the picture, which is decoded again after the GPU context was lost. Call this only if
    // there is no fault.
    Frame toFrame() const;

    Value file;
    Bitmap pixels;
    std::string fault;
};

} // namespace quintfell
