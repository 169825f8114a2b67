#pragma once

#include "core/serialization/archive.h"
#include "servermodel/agents_factory.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace quintfell {

class Gamec;
class World;

// An item that a script has made up, with the same agent as an item of the server. The agent reads this record, but
// reacts to changes only in updateWorld().
struct MockedItem {
    std::shared_ptr<MsgItems::Item> record;
    AgentPtr agent;
};

// Makes the items of a script. A key such as "loot" in an entry names the kind of item and holds its values.
class ItemMockers {
public:
    // The states of hint items, by the names that scripts use.
    using Modes = std::map<std::string, std::int32_t>;

    // The arguments must outlive the mockers.
    ItemMockers(World& world, IItemContext& context);

    static bool namesAKind(const Archive& entry);

    // Call these only for an entry that names a kind of item.
    MockedItem create(std::int32_t id, const Archive& entry);
    void update(const MockedItem& item, const Archive& entry) const;

private:
    const Gamec& m_gamec;
    IItemContext& m_context;
    AgentsFactory m_homeAgents;
    AgentsFactory m_raidAgents;
    Modes m_modes;
};

// Returns the index of the named species. For an unknown name it logs a warning, which begins with the prefix, and
// returns the first species.
std::int32_t mockedSpeciesIdx(const Gamec& gamec, const std::string& name, std::string_view logPrefix);

} // namespace quintfell
