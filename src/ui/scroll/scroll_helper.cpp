#include "ui/scroll/scroll_helper.h"

#include "core/logger/logger.h"
#include "core/math/math_utils.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"

#include <algorithm>
#include <cmath>

namespace quintfell {

std::unique_ptr<IScrollHelperLink> IScrollHelperLink::createTarget(const Archive& archive, std::string_view complaint) {
    auto target = archive.getObject<IScrollHelperLink>("target");
    if (!target)
        Logger::error(complaint);
    return target;
}

SourceListScrollState::SourceListScrollState(const Archive& archive, ListScrollState* state)
    : m_visibleRows(archive.getInteger("visibleRows", 1)),
      m_elementsPerRow(std::max(archive.getInteger("elementsPerRow", 1), 1)),
      m_state(state) {
    if (!state)
        Logger::error(concat("[", archive.getString("type"), "] needs a game, and this screen has none"));
}

int SourceListScrollState::hiddenRows() const {
    if (!m_state)
        return 0;
    return std::max(wrappedDifference(MathUtils::divCeil(m_state->length(), m_elementsPerRow), m_visibleRows), 0);
}

double SourceListScrollState::phase() const {
    if (hiddenRows() == 0)
        return 0;
    const int row = m_state->index() / m_elementsPerRow;
    return std::min((row + m_state->phase()) / hiddenRows(), 1.0);
}

// Allows for rounding errors: the sum of several steps may be slightly below a whole row, and must not show the
// previous one.
void SourceListScrollState::setPhase(double phase) {
    double rows = phase * hiddenRows();
    if (MathUtils::eqWithEps(rows, std::round(rows)))
        rows = std::round(rows);
    const int row = toInt32(rows);
    if (m_state) {
        m_state->setPhase(rows - row);
        m_state->setIndex(wrappedProduct(row, m_elementsPerRow));
    }
}

double SourceListScrollState::scrollStep() const {
    return hiddenRows() == 0 ? 0 : 1.0 / hiddenRows();
}

} // namespace quintfell
