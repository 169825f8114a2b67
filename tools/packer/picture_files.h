#pragma once

#include "core/serialization/value.h"
#include "platform/picture/bitmap.h"
#include "tools/packer/content_tree.h"

namespace quintfell {

Bitmap readPng(const SourceFile& file);

Value::Bytes writePng(const Bitmap& bitmap);
Value::Bytes writeWebp(const Bitmap& bitmap);

// One picture as astcenc writes it. Its colours are multiplied by alpha, since it goes to the GPU as it is.
Value::Bytes writeAstc(const Bitmap& bitmap);

} // namespace quintfell
