#include "app/loading/loading_progress.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace quintfell {

static constexpr std::array PHASE_WEIGHTS{0.03, 0.04, 0.02, 0.04, 0.04, 0.05, 0.08, 0.7, 0.01};
static constexpr double SMALLEST_STEP = 0.02;

bool LoadingProgress::update(Phase phase, double progress) {
    const bool isStep = progress == 1 || std::abs(progress - m_progress) > SMALLEST_STEP;
    if (phase < m_phase || (phase == m_phase && !isStep))
        return false;
    m_phase = phase;
    m_progress = std::min(progress, 1.0);
    Logger::trace(concat("Loading progress. Phase ", static_cast<int>(phase), ", progress ", m_progress));
    return true;
}

double LoadingProgress::total() const {
    const auto current = PHASE_WEIGHTS.begin() + static_cast<int>(m_phase);
    return std::accumulate(PHASE_WEIGHTS.begin(), current, *current * m_progress);
}

} // namespace quintfell
