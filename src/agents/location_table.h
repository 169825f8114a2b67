#pragma once

#include "agents/item_agent.h"
#include "servermodel/server_location.h"

#include <functional>
#include <map>
#include <string>

namespace quintfell {

// Collects how one location, the home or a raid, changes the world: a row for each class of items and each type of
// notification. The rows of the home are added in home/, those of a raid in raid/.
class LocationTable {
public:
    using Reaction = std::function<void(const MsgItems::ItemNotify&, World&)>;

    // The name stands for the location in the log, as in "Home".
    LocationTable(std::string name, World& world)
        : m_name(std::move(name)), m_world(world), m_factory(m_name + "AgentsFactory") {}

    template <class Typed, class ItemClass>
    void agent(ItemClass itemClass, AgentType<Typed> row) {
        m_factory.add(itemClass,
                      [type = std::make_shared<const AgentType<Typed>>(std::move(row)), &world = m_world](
                          ItemPtr item) { return std::make_shared<ItemAgent<Typed>>(type, std::move(item), world); });
    }

    template <class NotificationType>
    void notification(NotificationType type, Reaction reaction) {
        m_reactions[static_cast<std::int32_t>(type)] = std::move(reaction);
    }

    // The world must outlive the result.
    LocationAgents locationAgents() const;

private:
    std::string m_name;
    World& m_world;
    AgentsFactory m_factory;
    std::map<std::int32_t, Reaction> m_reactions;
};

} // namespace quintfell
