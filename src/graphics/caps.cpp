/*
 * Keeps one set of abilities, which init() replaces as a whole.
 */
#include "graphics/caps.h"

namespace quintfell {

static Caps ofDevice;

void Caps::init(const Caps& caps) {
    ofDevice = caps;
}

const Caps& Caps::device() {
    return ofDevice;
}

} // namespace quintfell
