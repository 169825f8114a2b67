#pragma once

#include "core/serialization/value.h"
#include "tools/packer/pack_settings.h"

#include <map>
#include <string>
#include <vector>

namespace quintfell {

// The index with which the game finds everything: its packs, which of them holds a resource in which language, and what
// is to be known about a resource before it is loaded.
class PackIndex {
public:
    // A pack in one file; gives its number.
    int addPack(const PackSettings& settings, const std::string& name, const ValueMap& file);

    void addResource(const std::string& id, const std::string& locale, int pack);

    // Two sources with one id are a fault, unless they say the same.
    void describe(const std::string& path, const std::string& id, const Value& description);

    // The file that a resource is made from, for developers who look for it: {p: its path, n: the name in it}.
    void addSource(const std::string& id, const Value& source) { m_sources[id] = source.map(); }

    // None when there is no such resource yet.
    Value description(const std::string& id) const;

    // The end of an id from "^" on is filled in by the game: then it is enough that one id begins so.
    bool knows(const std::string& id) const;

    Value::Bytes write() const;

private:
    Value::List m_packs;
    std::map<std::string, ValueMap> m_resources;
    std::map<std::string, Value> m_descriptions;
    std::map<std::string, ValueMap> m_sources;
};

} // namespace quintfell
