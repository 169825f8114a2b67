#pragma once

#include "core/serialization/value.h"
#include "graphics/frame.h"
#include "platform/picture/bitmap.h"

#include <string>

namespace quintfell {

// A picture file from the web with its pixels. Another player may have chosen it, so its size is limited, and it is
// made where it holds up no frame: on a thread of the Worker.
struct WebPicture {
    // Never throws. A file that is no picture, or a larger one than anything that is shown so, has a fault.
    static WebPicture decode(Value file);

    // A page of its own, which is decoded again after the GPU context was lost. Only without a fault.
    Frame toFrame() const;

    Value file;
    Bitmap pixels;
    std::string fault;
};

} // namespace quintfell
