#pragma once

#include "servermodel/agent.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>

namespace quintfell {

// Makes the agents of one location, by item class.
class AgentsFactory {
public:
    using Creator = std::function<AgentPtr(ItemPtr)>;

    explicit AgentsFactory(std::string debugName) : m_debugName(std::move(debugName)) {}

    template <class ItemClass>
    void add(ItemClass itemClass, Creator creator) {
        m_creators[static_cast<std::int32_t>(itemClass)] = std::move(creator);
    }

    // Returns the agent for the item. For an unknown class it logs that and returns an agent that does nothing.
    AgentPtr createForItem(ItemPtr item) const;

private:
    std::string m_debugName;
    std::map<std::int32_t, Creator> m_creators;
};

} // namespace quintfell
