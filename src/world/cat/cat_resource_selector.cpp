/*
 * Maps each species to its resource once, in the constructor; lookups then only read the table. If
 * a species occurs twice, the later custom wins.
 */
#include "world/cat/cat_resource_selector.h"

#include "core/logger/logger.h"

namespace quintfell {

CatResourceSelector::CatResourceSelector(const Archive& archive) : m_default(archive.getString("default")) {
    for (const Archive& custom : archive.getDescs("customs")) {
        const std::string species = custom.getString("species");
        if (species.empty())
            Logger::warning("[CatResourceSelector] custom with no species");
        else
            m_customs[species] = custom.getString("resource");
    }
}

const std::string& CatResourceSelector::select(std::string_view species) const {
    const auto custom = m_customs.find(species);
    // A custom with an empty resource counts as absent, so its species gets the default.
    return custom == m_customs.end() || custom->second.empty() ? m_default : custom->second;
}

} // namespace quintfell
