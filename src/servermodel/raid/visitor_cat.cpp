/*
 * Fixes a raid cat's species when the cat is created and describes the cat for debugging.
 */
#include "servermodel/raid/visitor_cat.h"

#include "core/text/concat.h"

namespace quintfell {

VisitorCat::VisitorCat(ItemPtr cat, const Gamec& gamec) : TypedItem(std::move(cat)), m_species(item().num2(), gamec) {}

void VisitorCat::acknowledgeUpdate() {
    // A new message may carry another num2, which is handed to ignoreChange() instead of building
    // m_species again.
    m_species.ignoreChange(item().num2(), "VisitorCat");
    TypedItem::acknowledgeUpdate();
}

std::string VisitorCat::debug_report() const {
    return concat(reportAs("VisitorCat"), " level=", level());
}

} // namespace quintfell
