#include "tools/packer/atlas_budget.h"

#include "graphics/caps.h"
#include "tools/packer/content_fault.h"

#include <algorithm>
#include <vector>

namespace quintfell {

void AtlasBudget::check(const std::string& planPath) const {
    std::int64_t total = 0;
    std::vector<std::pair<std::int64_t, std::string>> packs;
    for (const auto& [pack, pixels] : m_pixels) {
        total += pixels;
        packs.emplace_back(pixels, pack);
    }
    if (total <= Caps::MAX_ATLAS_MEMORY_LIMIT)
        return;
    constexpr std::size_t MENTIONED = 5;
    std::ranges::sort(packs, std::greater());
    packs.resize(std::min(packs.size(), MENTIONED));
    std::string largest;
    for (const auto& [pixels, pack] : packs)
        largest += concat(largest.empty() ? "" : ", ", pack, " ", pixels);
    throw ContentFault(planPath, 0,
                       concat("all pages together have ", total, " pixels, and the game can hold ",
                              Caps::MAX_ATLAS_MEMORY_LIMIT, ". The largest packs: ", largest));
}

} // namespace quintfell
