#pragma once

#include <memory>

namespace quintfell {

// Keeps objects that can't be freed yet because they may be on the call stack, such as a window that is closed by its
// own button. The owner ends such an object at once and puts it here. The bin is emptied between frames.
class Bin {
public:
    static void put(std::shared_ptr<void> object);

    // Frees all objects, including those that their destructors put in.
    static void freeAll();
};

} // namespace quintfell
