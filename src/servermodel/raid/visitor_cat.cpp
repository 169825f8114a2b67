#include "servermodel/raid/visitor_cat.h"

#include "core/collection/entry.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/cat_skills.h"
#include "servermodel/config/gamec.h"

namespace quintfell {

VisitorCat::VisitorCat(ItemPtr cat, const Gamec& gamec)
    : TypedItem(std::move(cat)), m_speciesIdx(item().num2()), m_speciesName(gamec.catSpeciesName(m_speciesIdx)) {}

std::int32_t VisitorCat::skillLevel(int index) const {
    const std::string_view* key = entry(SKILL_KEYS, index);
    return key ? item().num(*key) : 0;
}

void VisitorCat::acknowledgeUpdate() {
    if (item().num2() != m_speciesIdx)
        Logger::warning("[VisitorCat] species is changed -> ignore change");
    TypedItem::acknowledgeUpdate();
}

std::string VisitorCat::debug_report() const {
    return concat(reportAs("VisitorCat"), " level=", level());
}

} // namespace quintfell
