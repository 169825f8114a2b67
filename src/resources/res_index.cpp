#include "resources/res_index.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace quintfell {

class ResIndex::Reader {
public:
    Reader(ResIndex& index, const Value& data, const std::vector<std::string>& locales)
        : m_index(index), m_data(data["res"].map()), m_descriptions(data["desc"].map()), m_locales(locales) {}

    bool readPacks(const Value::List& records, const std::optional<std::string>& revision) {
        std::ranges::move(std::exchange(m_index.m_packs, {}), std::back_inserter(m_index.m_formerPacks));
        for (const Value& record : records) {
            std::unique_ptr<ResPack> pack = packOf(record);
            if (!pack)
                return false;
            if (revision)
                pack->setRevision(*revision);
            m_packs.push_back({pack.get()});
            m_index.m_packs.push_back(std::move(pack));
        }
        return true;
    }

    void readResources() {
        m_index.m_handlers.reserve(m_index.m_handlers.size() + m_data.size() + m_descriptions.size());
        for (const auto& [name, byLocale] : m_data) {
            IndexedResHandler& handler = m_index.handler(name);
            handler.setSource(readSource(name, byLocale), description(name));
            m_served.emplace(handler.name(), &handler);
        }
        auto data = m_data.begin(); // both lists are sorted
        for (const auto& [name, byLocale] : m_descriptions) {
            while (data != m_data.end() && data->first < name)
                ++data;
            const bool isServed = data != m_data.end() && data->first == name;
            if (!isServed)
                readDescribed(m_index.handler(name), localized(byLocale));
        }
    }

    void noteUsedPacks() const {
        m_index.m_usedPacks.clear();
        for (const Pack& pack : m_packs)
            if (pack.isUsed)
                m_index.m_usedPacks.push_back(pack.pack);
    }

private:
    struct Pack {
        ResPack* pack;
        bool isUsed = false;
    };

    std::unique_ptr<ResPack> packOf(const Value& record) {
        auto& former = m_index.m_formerPacks;
        const auto same = std::ranges::find(former, record, &ResPack::record);
        if (same == former.end())
            return ResPack::tryCreate(Archive(record));
        std::unique_ptr<ResPack> pack = std::move(*same);
        former.erase(same);
        return pack;
    }

    // Reads a resource without its own data. It either uses the data of another one, such as its atlas page, or
    // consists only of its description.
    void readDescribed(IndexedResHandler& handler, Value desc) const {
        const std::string target = targetOf(desc);
        if (target.empty()) {
            handler.setSource({handler.name(), {}, {}});
            return handler.setDescAsRes(std::move(desc));
        }
        const IndexedResHandler::Source& source = follow(target, desc).source();
        ValueMap resolved = desc.map();
        resolved.set("res", source.dataName);
        handler.setSource(source, std::move(resolved));
    }

    static const std::string& targetOf(const Value& desc) {
        const std::string& atlas = desc["atlas"].text();
        return atlas.empty() ? desc["res"].text() : atlas;
    }

    // Follows the references from a resource to the one with the data. If the description has no frames, it gets those
    // of the first resource on the way that has some.
    const IndexedResHandler& follow(std::string current, Value& desc) const {
        constexpr int LONGEST_WAY = 100;
        for (int step = 0; step < LONGEST_WAY; ++step) {
            const auto served = m_served.find(current);
            const Value next = served != m_served.end() ? served->second->desc() : description(current);
            if (next.map().contains("frames") && !desc.map().contains("frames")) {
                ValueMap withFrames = desc.map();
                withFrames.set("frames", next["frames"]);
                desc = std::move(withFrames);
            }
            const std::string& target = targetOf(next);
            if (!target.empty() && target != current) {
                current = target;
                continue;
            }
            if (served == m_served.end())
                throw DataError(concat("no pack holds ", current, ", whose data others use"));
            return *served->second;
        }
        throw DataError(concat("resources refer to each other in a circle: ", current));
    }

    // The value for the first of the player's locales that has one.
    struct Choice {
        const std::string* locale = nullptr;
        const Value* value = nullptr;
    };

    Choice preferred(const Value& byLocale) const {
        for (const std::string& locale : m_locales)
            if (const Value* value = byLocale.map().find(locale))
                return {&locale, value};
        return {};
    }

    Value localized(const Value& byLocale) const {
        const Choice choice = preferred(byLocale);
        return choice.value ? *choice.value : Value();
    }

    Value description(const std::string& name) const {
        const Value* byLocale = m_descriptions.find(name);
        return byLocale ? localized(*byLocale) : Value();
    }

    IndexedResHandler::Source readSource(const std::string& name, const Value& byLocale) {
        const auto [locale, packs] = preferred(byLocale);
        if (!locale)
            Logger::error(concat("[ResPackManager][selectResourceLocale][failed for ", name, "]"));
        if (!locale || !packs->isList()) {
            Logger::error(concat("[ResPackManager][findPacksForResource][failed for ", name,
                                 "][locale=", locale ? *locale : "null", "]"));
            return {name, {}, {}};
        }
        IndexedResHandler::Source source{name, *locale, {}};
        for (const Value& element : packs->list()) {
            const double index = element.number();
            if (index >= 0 && index < static_cast<double>(m_packs.size())) {
                Pack& pack = m_packs[static_cast<std::size_t>(index)];
                pack.isUsed = true;
                source.packs.push_back(pack.pack);
            } else {
                Logger::error(concat("[ResPackManager][findPacksForResource][pack index in ", name,
                                     " is out of range][index=", index, "][packs.len=", m_packs.size(),
                                     "][locale=", *locale, "]"));
            }
        }
        return source;
    }

    ResIndex& m_index;
    const ValueMap& m_data;
    const ValueMap& m_descriptions;
    const std::vector<std::string>& m_locales;
    std::vector<Pack> m_packs; // in the order of the data, which refers to them by index
    std::unordered_map<std::string_view, const IndexedResHandler*> m_served; // the resources that packs contain
};

bool ResIndex::read(const Value& data, const std::vector<std::string>& locales,
                    const std::optional<std::string>& revision) {
    if (!data.isMap())
        throw DataError("the index is no object");
    if (!data["desc"].isMap() && data["res"].map().size() > 0)
        throw DataError("the index has resources but no descriptions");
    Reader reader(*this, data, locales);
    if (!reader.readPacks(data["packs"].list(), revision))
        return false;
    m_images = data["images"];
    reader.readResources();
    reader.noteUsedPacks();
    m_origRes = data["origRes"];
    return true;
}

IndexedResHandler& ResIndex::handler(std::string_view name) {
    if (const auto known = m_handlers.find(name); known != m_handlers.end())
        return *known->second;
    auto handler = std::make_unique<IndexedResHandler>(std::string(name));
    const std::string_view key = handler->name();
    return *m_handlers.emplace(key, std::move(handler)).first->second;
}

} // namespace quintfell
