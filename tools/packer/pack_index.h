#pragma once

#include "core/serialization/value.h"
#include "tools/packer/pack_settings.h"

#include <map>
#include <string>
#include <vector>

namespace quintfell {

// The index of all resources for the game. It lists the packs, the packs that contain a resource in each language, and
// the description of each resource, which is needed before the resource is loaded.
class PackIndex {
public:
    // Adds a pack and returns its number.
    int addPack(const PackSettings& settings, const std::string& name, const ValueMap& file);

    void addResource(const std::string& id, const std::string& locale, int pack);

    // Sets the description of a resource. A second, different description for the same id is a fault.
    void describe(const std::string& path, const std::string& id, const Value& description);

    // Adds the source file of a resource, for developers: {p: path, n: name in the file}.
    void addSource(const std::string& id, const Value& source) { m_sources[id] = source.map(); }

    // Returns a null value if there is no such resource yet.
    Value description(const std::string& id) const;

    // Returns whether a resource with this id exists. If the id contains a "^", the game replaces the rest, so any id
    // with the same beginning is enough.
    bool knows(const std::string& id) const;

    Value::Bytes write() const;

private:
    Value::List m_packs;
    std::map<std::string, ValueMap> m_resources;
    std::map<std::string, Value> m_descriptions;
    std::map<std::string, ValueMap> m_sources;
};

} // namespace quintfell
