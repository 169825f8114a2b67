#pragma once

#include <memory>

namespace quintfell {

// Where memory waits that may still be on the call stack: a window closed by its own button, a fighter at the end of
// its own animation. Such an object is ended at once by its owner and then put here; the bin is emptied between frames.
class Bin {
public:
    static void put(std::shared_ptr<void> object);

    // Also frees what the destructors put in meanwhile.
    static void freeAll();
};

} // namespace quintfell
