#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace quintfell {

// Counts the pixels of all pages. A hidden screen holds on to its own, so once every screen was seen they are in memory
// together, and what is beyond the game's limit is never shown.
class AtlasBudget {
public:
    void add(const std::string& pack, std::int64_t pixels) { m_pixels[pack] += pixels; }

    // A fault when there are too many. It names the packs in which room is found soonest.
    void check(const std::string& planPath) const;

private:
    std::map<std::string, std::int64_t> m_pixels; // by pack
};

} // namespace quintfell
