#pragma once

#include "platform/picture/bitmap.h"

#include <string>

namespace quintfell {

// Writes a picture for people to look at. False, with a log line, when the file can't be written.
bool savePng(const Bitmap& bitmap, const std::string& path);

} // namespace quintfell
