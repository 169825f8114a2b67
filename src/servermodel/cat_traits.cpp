/*
 * Holds a cat's species as it was at construction, with its own copy of the name, and reads skill
 * levels from the cat's item.
 */
#include "servermodel/cat_traits.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/cat_skills.h"
#include "servermodel/config/gamec.h"
#include "servermodel/item.h"

namespace quintfell {

CatSpecies::CatSpecies(std::int32_t index, const Gamec& gamec) : m_index(index), m_name(gamec.catSpeciesName(index)) {}

void CatSpecies::ignoreChange(std::int32_t toldIndex, std::string_view className) const {
    if (toldIndex != m_index)
        Logger::warning(concat("[", className, "] species is changed -> ignore change"));
}

std::int32_t skillLevelOf(const Item& cat, int index) {
    // SKILL_KEYS turns the index into the item's key; an index without a key gives null and so
    // level 0.
    const std::string_view* key = entry(SKILL_KEYS, index);
    return key ? cat.num(*key) : 0;
}

} // namespace quintfell
