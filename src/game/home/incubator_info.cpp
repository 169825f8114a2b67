/*
 * Keeps incubators in order of arrival without duplicates, so the first stays current until its
 * removal, when the next takes its place.
 */
#include "game/home/incubator_info.h"

#include "core/logger/logger.h"

#include <algorithm>

namespace quintfell {

void IncubatorInfo::updateAgent(Incubator& incubator) {
    if (std::ranges::find(m_incubators, share(incubator)) == m_incubators.end())
        m_incubators.push_back(share(incubator));
    // Also fires for a known incubator, whose state may have changed.
    m_changed.dispatch();
}

void IncubatorInfo::removeAgent(Incubator& incubator) {
    if (std::erase(m_incubators, share(incubator)) > 0)
        m_changed.dispatch();
    else
        Logger::warning("[IncubatorInfo] agent to remove not found");
}

} // namespace quintfell
