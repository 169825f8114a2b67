/*
 * Keeps one list of cat scales for the whole program, which readResources fills and
 * catScaleByLevel reads.
 */
#include "servermodel/config/game_options.h"

#include "resources/res_handler.h"
#include "resources/res_pack_manager.h"

#include <algorithm>
#include <vector>

namespace quintfell {

namespace {

std::vector<double>& catScales() {
    static std::vector<double> scales;
    return scales;
}

} // namespace

void GameOptions::readResources() {
    // The last resource that has the key wins. It replaces the whole list and not single entries.
    for (const char* name : {"conf_base_options", "conf_region_options", "conf_platform_options"}) {
        const Archive options = ResPackManager::getHandlerOrEmpty(name).asArchive();
        if (!options.hasKey("catScaleByLevel"))
            continue;
        catScales().clear();
        for (const Value& scale : options.getArray("catScaleByLevel"))
            catScales().push_back(scale.number());
    }
}

double GameOptions::catScaleByLevel(int level) {
    const std::vector<double>& scales = catScales();
    // With 3 entries, level 7 uses index 2 and level -1 index 0. The test for an empty list comes
    // first, as clamp needs an upper bound that isn't below 0.
    return scales.empty() ? 1 : scales[std::clamp(level, 0, static_cast<int>(scales.size()) - 1)];
}

} // namespace quintfell
