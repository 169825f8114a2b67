#include "servermodel/home/home_cat.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "servermodel/config/gamec.h"

namespace quintfell {

HomeCat::HomeCat(ItemPtr cat, const Gamec& gamec)
    : TypedItem(std::move(cat)),
      m_grade(item().num("grade")),
      m_speciesIdx(item().num("species")),
      m_speciesName(gamec.catSpeciesName(m_speciesIdx)) {}

std::int32_t HomeCat::skillLevel(int index) const {
    const std::string_view* key = entry(SKILL_KEYS, index);
    return key ? item().num(*key) : 0;
}

void HomeCat::acknowledgeUpdate() {
    if (item().num("species") != m_speciesIdx)
        Logger::warning("[HomeCat] species is changed -> ignore change");
    if (item().num("grade") != m_grade)
        Logger::warning("[HomeCat] grade is changed -> ignore change");
    TypedItem::acknowledgeUpdate();
}

std::string HomeCat::debug_report() const {
    return concat(reportAs("HomeCat"), " level=", level());
}

} // namespace quintfell
