#pragma once

#include "platform/picture/bitmap.h"

#include <string>

namespace quintfell {

// Saves a picture as a PNG file. If the file can't be written, logs that and returns false.
bool savePng(const Bitmap& bitmap, const std::string& path);

} // namespace quintfell
