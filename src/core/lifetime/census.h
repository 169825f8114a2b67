#pragma once

namespace quintfell {

// Counts the living objects of kinds that are made and destroyed by the thousand. Tests check that the numbers don't
// grow during a long game.
struct Census {
    static inline int nodes = 0;
    static inline int subscriptions = 0;
    static inline int textureLinks = 0;
};

} // namespace quintfell
