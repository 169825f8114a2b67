#pragma once

#include "core/serialization/value.h"
#include "platform/picture/bitmap.h"
#include "tools/packer/content_tree.h"

namespace quintfell {

Bitmap readPng(const SourceFile& file);

Value::Bytes writePng(const Bitmap& bitmap);
Value::Bytes writeWebp(const Bitmap& bitmap);

// Returns a picture in the format of astcenc. Its colours are multiplied by alpha, because the GPU uses it without
// further changes.
Value::Bytes writeAstc(const Bitmap& bitmap);

} // namespace quintfell
