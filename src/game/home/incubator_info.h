#pragma once

#include "core/events/signal.h"
#include "servermodel/home/constructions.h"

#include <vector>

namespace quintfell {

// The incubator of the home. If there are several, the first one counts.
class IncubatorInfo {
public:
    IObservable& changed() { return m_changed; }

    Incubator* agentOrNull() const { return m_incubators.empty() ? nullptr : m_incubators.front().get(); }

    void updateAgent(Incubator& incubator);
    void removeAgent(Incubator& incubator);

private:
    std::vector<std::shared_ptr<Incubator>> m_incubators;
    Signal m_changed;
};

} // namespace quintfell
