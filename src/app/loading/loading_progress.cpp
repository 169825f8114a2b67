/*
 * Stores the current phase with its progress, and works out the total from a table with the share
 * of each phase.
 */
#include "app/loading/loading_progress.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace quintfell {

static constexpr double SMALLEST_STEP = 0.02;

LoadingProgress::LoadingProgress(std::string_view facet) : m_weights(&weightsOf(facet)) {
    Logger::debug(concat("Loading facet is ", facet));
}

const LoadingProgress::Weights& LoadingProgress::weightsOf(std::string_view facet) {
    // The shares stand in the order of Phase, so a new phase needs a value at the same place in
    // each table. Android's add up to 1.01.
    static constexpr Weights IOS{0.04, 0.03, 0.01, 0.05, 0.04, 0.01, 0.1, 0.71, 0.01};
    static constexpr Weights ANDROID{0.03, 0.04, 0.02, 0.04, 0.04, 0.05, 0.08, 0.7, 0.01};
    static constexpr Weights WEB{0.11, 0.01, 0.01, 0.01, 0.01, 0.02, 0.02, 0.8, 0.01};
    if (facet == FACET_MOBILE_IOS)
        return IOS;
    return facet == FACET_MOBILE_ANDROID ? ANDROID : WEB;
}

bool LoadingProgress::update(Phase phase, double progress) {
    // A full phase counts however small the step is, so 0.99 can still become 1.
    const bool isStep = progress == 1 || std::abs(progress - m_progress) > SMALLEST_STEP;
    if (phase < m_phase || (phase == m_phase && !isStep))
        return false;
    m_phase = phase;
    m_progress = std::min(progress, 1.0);
    Logger::trace(concat("Loading progress. Phase ", static_cast<int>(phase), ", progress ", m_progress));
    return true;
}

double LoadingProgress::total() const {
    const auto current = m_weights->begin() + static_cast<int>(m_phase);
    // Adds the shares of the earlier phases to the done part of this one. On Android, PACKS at 0.5
    // gives 0.3 + 0.7 * 0.5 = 0.65.
    return std::accumulate(m_weights->begin(), current, *current * m_progress);
}

} // namespace quintfell
