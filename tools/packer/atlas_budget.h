#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace quintfell {

// Counts the pixels of all pages that are files. The game counts the pages of hidden screens too. So once every screen
// was visited, it counts all of them, and those beyond its limit would never be shown. The game doesn't count the pages
// in the compiled-in pack.
class AtlasBudget {
public:
    void add(const std::string& pack, std::int64_t pixels) { m_pixels[pack] += pixels; }

    // Throws a ContentFault if there are too many pixels. The message names the largest packs.
    void check(const std::string& planPath) const;

private:
    std::map<std::string, std::int64_t> m_pixels; // the keys are packs
};

} // namespace quintfell
