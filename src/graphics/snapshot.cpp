#include "graphics/snapshot.h"

#include <unordered_map>

namespace quintfell {

// Never destroyed, because some nodes live until the process ends.
static std::unordered_map<const DisplayNode*, Snapshot>& takenSnapshots() {
    static auto& taken = *new std::unordered_map<const DisplayNode*, Snapshot>;
    return taken;
}

Snapshot& Snapshot::of(const DisplayNode& node) {
    return takenSnapshots()[&node];
}

void Snapshot::forget(const DisplayNode& node) {
    takenSnapshots().erase(&node);
}

} // namespace quintfell
