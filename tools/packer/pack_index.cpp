#include "tools/packer/pack_index.h"

#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/resource.h"

namespace quintfell {

int PackIndex::addPack(const PackSettings& settings, const std::string& name, const ValueMap& file) {
    ValueMap record = file;
    record.set("name", name);
    record.set("format", settings.format);
    record.set("preload", settings.preload);
    record.set("autoDisposed", settings.autoDisposed);
    record.set("unload", settings.unload);
    record.set("tags", Value::List(settings.tags.begin(), settings.tags.end()));
    m_packs.push_back(std::move(record));
    return static_cast<int>(m_packs.size()) - 1;
}

void PackIndex::addResource(const std::string& id, const std::string& locale, int pack) {
    m_resources[id].set(locale, Value::List{pack});
}

void PackIndex::describe(const std::string& path, const std::string& id, const Value& description) {
    const auto [entry, isNew] = m_descriptions.emplace(id, description);
    if (!isNew && entry->second != description)
        throw ContentFault(path, 0, concat("there is another resource '", id, "'"));
}

Value PackIndex::description(const std::string& id) const {
    const auto found = m_descriptions.find(id);
    return found == m_descriptions.end() ? Value() : found->second;
}

bool PackIndex::knows(const std::string& id) const {
    const std::string beginning = id.substr(0, id.find('^'));
    const auto found = m_descriptions.lower_bound(beginning);
    return found != m_descriptions.end() &&
           (beginning == id ? found->first == id : found->first.starts_with(beginning));
}

Value::Bytes PackIndex::write() const {
    std::vector<ValueMap::Entry> resources(m_resources.begin(), m_resources.end());
    std::vector<ValueMap::Entry> descriptions;
    for (const auto& [id, description] : m_descriptions)
        descriptions.emplace_back(id, ValueMap{{Resource::EVERYWHERE, description}});
    std::vector<ValueMap::Entry> sources;
    for (auto [id, source] : m_sources) {
        Value::List locales;
        if (const auto packed = m_resources.find(id); packed != m_resources.end())
            for (const auto& [locale, packs] : packed->second)
                locales.emplace_back(locale);
        else
            locales.emplace_back(Resource::EVERYWHERE);
        source.set("l", std::move(locales));
        sources.emplace_back(id, std::move(source));
    }
    return deflate(writeAmf3(ValueMap{{"packs", m_packs},
                                      {"res", ValueMap(std::move(resources))},
                                      {"desc", ValueMap(std::move(descriptions))},
                                      {"origRes", ValueMap(std::move(sources))}}));
}

} // namespace quintfell
