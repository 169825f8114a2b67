#include "resources/raw_entry.h"

#include "core/text/concat.h"
#include "core/text/path_utils.h"

#include <algorithm>
#include <array>

namespace quintfell {

namespace {

using Names = std::vector<std::string>;

Names split(std::string_view text, char separator) {
    Names parts;
    while (true) {
        const std::size_t end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos)
            return parts;
        text.remove_prefix(end + 1);
    }
}

std::string join(const Names& parts, std::size_t count) {
    std::string joined;
    for (std::size_t i = 0; i < count; ++i)
        joined += concat(i == 0 ? "" : "_", parts[i]);
    return joined;
}

// Makes the slashes of a location uniform, but keeps the two after the scheme of a web address.
std::string normalizeLocation(std::string_view location) {
    const std::size_t schemeLength = isWebAddress(location) ? location.find("//") + 2 : 0;
    return concat(location.substr(0, schemeLength), PathUtils::normalize(location.substr(schemeLength)));
}

// Replaces relative names by full ones. A text that begins with "$" names a sibling of its key, and one with "$_" names
// a sibling of the parent, and so on. "$$" is removed, and what follows is an ordinary text.
Value withFullNames(const Value& value, Names& place) {
    if (value.isMap()) {
        std::vector<ValueMap::Entry> entries;
        for (const auto& [key, element] : value.map()) {
            place.push_back(key);
            entries.emplace_back(key, withFullNames(element, place));
            place.pop_back();
        }
        return ValueMap(std::move(entries));
    }
    if (value.isList()) {
        Value::List list;
        for (const Value& element : value.list())
            list.push_back(withFullNames(element, place));
        return list;
    }
    const std::string_view text = value.text();
    if (!text.starts_with('$'))
        return value;
    if (text.starts_with("$$"))
        return text.substr(2);
    const std::size_t start = std::min(text.find_first_not_of('_', 1), text.size());
    const std::size_t kept = place.size() - std::min(place.size(), start);
    return concat(join(place, kept), kept == 0 ? "" : "_", text.substr(start));
}

} // namespace

RawEntry::RawEntry(std::string_view text, std::string_view folder) {
    const std::size_t colon = text.find(':');
    m_symbols = split(PathUtils::normalize(text.substr(0, colon)), '|');
    m_path = m_symbols.front();
    m_symbols.erase(m_symbols.begin());
    m_location =
        colon == std::string_view::npos ? std::string(folder) + m_path : normalizeLocation(text.substr(colon + 1));

    std::string_view name = m_path;
    constexpr std::array ENDINGS = {".yaml", ".mp3", ".ogg", ".wav", ".png", ".jpg", ".webp", ".swf", ".csv"};
    for (const std::string_view ending : ENDINGS)
        if (name.ends_with(ending)) {
            name.remove_suffix(ending.size());
            break;
        }
    m_folder = split(name, '/');
    if (m_path.ends_with(".yaml"))
        m_folder.emplace_back(); // the file stands for its folder
    m_name = m_folder.back();
    m_folder.pop_back();
    if (!m_folder.empty())
        m_folder.erase(m_folder.begin());
}

std::string RawEntry::resourceName(std::string_view part) const {
    Names names = m_folder;
    if (!m_name.empty())
        names.push_back(m_name);
    if (!part.empty())
        names.emplace_back(part);
    std::string name = join(names, names.size());
    std::ranges::replace(name, '/', '_');
    return name;
}

std::string RawEntry::descFileName() const {
    return m_path.ends_with(".yaml") ? m_location : m_location.substr(0, m_location.rfind('/') + 1) + "_.yaml";
}

std::optional<Value> RawEntry::description(const Value& file, std::string_view part) const {
    Value found = file;
    if (!m_name.empty())
        found = file.map().contains(m_name) ? file[m_name] : ValueMap();
    Names place = m_folder;
    if (!m_name.empty())
        place.push_back(m_name);
    for (const std::string& key : split(part, '/')) {
        place.push_back(key);
        if (part.empty())
            break;
        if (!found.map().contains(key))
            return {};
        found = Value(found[key]);
    }
    if (found.isNone())
        found = ValueMap();
    return found.isMap() ? std::optional(withFullNames(found, place)) : std::nullopt;
}

} // namespace quintfell
