/*
 * Reads a cat's grade and species once and holds on to them through later updates.
 */
#include "servermodel/home/home_cat.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell {

// The base class is initialized first and takes over `cat`, so the members must read from item().
HomeCat::HomeCat(ItemPtr cat, const Gamec& gamec)
    : TypedItem(std::move(cat)), m_grade(item().num("grade")), m_species(item().num("species"), gamec) {}

void HomeCat::acknowledgeUpdate() {
    m_species.ignoreChange(item().num("species"), "HomeCat");
    // The report is all that happens: m_grade keeps its first value.
    if (item().num("grade") != m_grade)
        Logger::warning("[HomeCat] grade is changed -> ignore change");
    TypedItem::acknowledgeUpdate();
}

std::string HomeCat::debug_report() const {
    return concat(reportAs("HomeCat"), " level=", level());
}

} // namespace quintfell
