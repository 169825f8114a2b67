#pragma once

#include "resources/indexed_res_handler.h"
#include "resources/res_pack.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace quintfell {

// The pack index as it applies to this player: which packs there are, and for each resource the one locale, the packs
// and the description that serve it. All of that is settled here, once.
struct ResIndex {
    struct Resource {
        std::string name;
        IndexedResHandler::Source source;
        Value desc;
        bool isOnlyDescription = false;
    };

    // Locales in order of preference. A revision that is given replaces those of the packs. Throws DataError.
    static ResIndex read(const Value& data, const std::vector<std::string>& locales,
                         const std::optional<std::string>& revision = {});

    std::vector<std::unique_ptr<ResPack>> packs;
    std::vector<Resource> resources;
    std::vector<ResPack*> preloads;
};

} // namespace quintfell
