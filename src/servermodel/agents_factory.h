#pragma once

#include "servermodel/agent.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>

namespace quintfell {

// The table from item class to agent of one location.
class AgentsFactory {
public:
    using Creator = std::function<AgentPtr(ItemPtr)>;

    explicit AgentsFactory(std::string debugName) : m_debugName(std::move(debugName)) {}

    template <class ItemClass>
    void add(ItemClass itemClass, Creator creator) {
        m_creators[static_cast<std::int32_t>(itemClass)] = std::move(creator);
    }

    // An item of another class is logged, and gets an agent that does nothing.
    AgentPtr createForItem(ItemPtr item) const;

private:
    std::string m_debugName;
    std::map<std::int32_t, Creator> m_creators;
};

} // namespace quintfell
