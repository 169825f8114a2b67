#include "core/lifetime/bin.h"

#include <vector>

namespace quintfell {

static std::vector<std::shared_ptr<void>>& binned() {
    static auto& objects = *new std::vector<std::shared_ptr<void>>; // never destroyed: at the end, what is left may
                                                                    // need a device that is gone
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
