#include "core/lifetime/bin.h"

#include <vector>

namespace quintfell {

static std::vector<std::shared_ptr<void>>& binned() {
    // Never destroyed, because objects that are left at the end of the program may need a device that is gone.
    static auto& objects = *new std::vector<std::shared_ptr<void>>;
    return objects;
}

void Bin::put(std::shared_ptr<void> object) {
    if (object)
        binned().push_back(std::move(object));
}

void Bin::freeAll() {
    while (!binned().empty()) {
        std::vector<std::shared_ptr<void>> objects;
        objects.swap(binned());
    }
}

} // namespace quintfell
