#pragma once

namespace quintfell {

// How many live now of the things that come and go by the thousand. A long game must not let them pile up.
struct Census {
    static inline int nodes = 0;
    static inline int subscriptions = 0;
    static inline int textureLinks = 0;
};

} // namespace quintfell
