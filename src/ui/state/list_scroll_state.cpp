#include "ui/state/list_scroll_state.h"

#include "core/logger/logger.h"
#include "core/math/math_utils.h"
#include "core/text/concat.h"

#include <algorithm>
#include <cstdint>

namespace quintfell {

void ListScrollState::setIndex(int index) {
    if (std::exchange(m_index, index) != index)
        m_indexChanged.dispatch();
}

void ListScrollState::setPhase(double phase) {
    const double trimmed = MathUtils::trimNumber(phase, 0, 1);
    if (std::abs(trimmed - phase) >= 1e-14)
        Logger::warning(concat("[ListScroll] phase is out of range: ", phase));
    if (std::exchange(m_phase, trimmed) != trimmed)
        m_phaseChanged.dispatch();
}

void ListScrollState::setLength(int length) {
    if (std::exchange(m_length, length) == length)
        return;
    if (length <= m_index)
        m_index = std::max(length, 1) - 1;
    m_indexChanged.dispatch();
}

bool ListScrollState::isVisible(int visualIndex) const {
    const std::int64_t element = std::int64_t{visualIndex} + m_index;
    return element >= 0 && element < m_length;
}

} // namespace quintfell
