#include "resources/res_index.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <algorithm>
#include <set>

namespace quintfell {

namespace {

class Reader {
public:
    Reader(const Value& data, const std::vector<std::string>& locales)
        : m_data(data["res"]), m_descriptions(data["desc"]), m_locales(locales) {}

    ResIndex read(const Value::List& packs, const std::optional<std::string>& revision) {
        for (const Value& record : packs) {
            std::unique_ptr<ResPack> pack = ResPack::tryCreate(Archive(record));
            if (!pack)
                throw DataError("a pack can't be made");
            if (revision)
                pack->setRevision(*revision);
            m_index.packs.push_back(std::move(pack));
        }
        for (const auto& [name, byLocale] : m_data.map())
            add(name, sourceOf(name), description(name));
        for (const auto& [name, byLocale] : m_descriptions.map())
            if (!m_data.map().contains(name))
                addDescribed(name);
        for (const auto& pack : m_index.packs)
            if (pack->isToPreload() && m_usedPacks.contains(pack.get()))
                m_index.preloads.push_back(pack.get());
        return std::move(m_index);
    }

private:
    void add(const std::string& name, IndexedResHandler::Source source, Value desc) {
        m_usedPacks.insert(source.packs.begin(), source.packs.end());
        m_index.resources.push_back({name, std::move(source), std::move(desc)});
    }

    // A resource without data of its own: it uses that of another one, such as the atlas page it lies on, or it is
    // nothing but its description.
    void addDescribed(const std::string& name) {
        Value desc = description(name);
        if (targetOf(desc).empty()) {
            m_index.resources.push_back({name, {name, {}, {}}, std::move(desc), true});
            return;
        }
        const std::string dataName = follow(name, desc);
        add(name, sourceOf(dataName), std::move(desc));
    }

    static const std::string& targetOf(const Value& desc) {
        const std::string& atlas = desc["atlas"].text();
        return atlas.empty() ? desc["res"].text() : atlas;
    }

    // Goes from one resource to the one whose data it uses, as far as that leads. The frames come from the first
    // description that has any.
    std::string follow(const std::string& name, Value& desc) const {
        ValueMap resolved = desc.map();
        std::vector<std::string> visited = {name};
        std::string current = targetOf(desc);
        while (true) {
            if (std::ranges::find(visited, current) != visited.end())
                throw DataError(concat("resources refer to each other in a circle: ", name));
            visited.push_back(current);
            const Value next = description(current);
            if (!resolved.contains("frames") && next.map().contains("frames"))
                resolved.set("frames", next["frames"]);
            const std::string& target = targetOf(next);
            if (target.empty() || target == current)
                break;
            current = target;
        }
        if (!m_data.map().contains(current))
            throw DataError(concat("no data for ", name, ": ", current));
        resolved.set("res", current);
        desc = std::move(resolved);
        return current;
    }

    const std::string* preferredLocale(const Value& byLocale) const {
        const auto locale = std::ranges::find_if(
            m_locales, [&](const std::string& candidate) { return byLocale.map().contains(candidate); });
        return locale == m_locales.end() ? nullptr : &*locale;
    }

    Value description(const std::string& name) const {
        const Value& byLocale = m_descriptions[name];
        const std::string* locale = preferredLocale(byLocale);
        return locale ? byLocale[*locale] : ValueMap();
    }

    IndexedResHandler::Source sourceOf(const std::string& name) const {
        const Value& byLocale = m_data[name];
        const std::string* locale = preferredLocale(byLocale);
        if (!locale) {
            Logger::error(concat("[ResPackManager][selectResourceLocale][failed for ", name, "]"));
            return {name, {}, {}};
        }
        IndexedResHandler::Source source{name, *locale, {}};
        for (const double number : byLocale[*locale].numbers()) {
            const std::size_t count = m_index.packs.size();
            if (number >= 0 && number < static_cast<double>(count))
                source.packs.push_back(m_index.packs[static_cast<std::size_t>(number)].get());
            else
                Logger::error(concat("[ResPackManager][findPacksForResource][pack index in ", name,
                                     " is out of range][index=", number, "][packs.len=", count, "][locale=", *locale,
                                     "]"));
        }
        return source;
    }

    const Value& m_data;
    const Value& m_descriptions;
    const std::vector<std::string>& m_locales;
    ResIndex m_index;
    std::set<const ResPack*> m_usedPacks;
};

} // namespace

ResIndex ResIndex::read(const Value& data, const std::vector<std::string>& locales,
                        const std::optional<std::string>& revision) {
    return Reader(data, locales).read(data["packs"].list(), revision);
}

} // namespace quintfell
