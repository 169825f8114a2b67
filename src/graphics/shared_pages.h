#pragma once

#include "graphics/frame.h"

#include <memory>

namespace quintfell {

// Puts small pictures that the program draws itself, texts above all, onto texture pages that they share, so that a
// row of them is drawn in one go. They come back by themselves after the GPU context was lost.
class SharedPages {
public:
    // The picture keeps its place until the last one lets go of the frame, and longer while something else, such as a
    // frozen part of the tree, still shows the page. None when the GPU refuses it.
    static std::shared_ptr<const Frame> add(const Bitmap& bitmap);
};

} // namespace quintfell
