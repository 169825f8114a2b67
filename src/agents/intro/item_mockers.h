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

// An item that a script has made up, with the ordinary agent of its kind. The agent sees at once what is written into
// the record, and acts on it when it is updated.
struct MockedItem {
    std::shared_ptr<MsgItems::Item> record;
    AgentPtr agent;
};

// Makes the items of a script. An entry names a kind of item by a key, such as "loot", under which its values stand.
class ItemMockers {
public:
    // The states of hint items, by the names that scripts give them.
    using Modes = std::map<std::string, std::int32_t>;

    // Both outlive the mockers.
    ItemMockers(World& world, IItemContext& context);

    static bool namesAKind(const Archive& entry);

    // Both for an entry that names a kind.
    MockedItem create(std::int32_t id, const Archive& entry);
    void update(const MockedItem& item, const Archive& entry) const;

private:
    const Gamec& m_gamec;
    IItemContext& m_context;
    AgentsFactory m_homeAgents;
    AgentsFactory m_raidAgents;
    Modes m_modes;
};

// An unknown name is a warning that begins with the prefix, and gives the first species.
std::int32_t mockedSpeciesIdx(const Gamec& gamec, const std::string& name, std::string_view logPrefix);

} // namespace quintfell
