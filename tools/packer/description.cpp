#include "tools/packer/description.h"

#include "core/serialization/byte_reader.h"
#include "core/serialization/yaml.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/source_node.h"

#include <algorithm>
#include <utility>

namespace quintfell {

// Makes a description from a value and the place of its node in the file.
static Description located(const Value& value, const SourceNode& node, std::string_view file) {
    Description result;
    result.file = file;
    result.line = node.line();
    if (value.isList()) {
        result.kind = Description::Kind::LIST;
        for (const SourceNode& element : node.elements())
            result.items.push_back(located(value.list()[result.items.size()], element, file));
    } else if (value.isMap()) {
        result.kind = Description::Kind::MAP;
        for (const auto& [key, entry] : node.entries()) {
            result.items.push_back(located(value[key], entry, file));
            result.items.back().key = key;
        }
    } else {
        result.scalar = value;
        result.isQuoted = node.isQuoted();
    }
    return result;
}

Description Description::read(const SourceFile& file) {
    try {
        const SourceNode node = SourceNode::parse(file.path, file.data);
        return located(readYaml(file.data), node, file.path);
    } catch (const DataError& fault) {
        throw ContentFault(file.path, 0, fault.what());
    }
}

const Description* Description::find(std::string_view name) const {
    const auto found = std::ranges::find(items, name, &Description::key);
    return found == items.end() ? nullptr : &*found;
}

Description* Description::find(std::string_view name) {
    return const_cast<Description*>(std::as_const(*this).find(name));
}

Description Description::take(std::string_view name) {
    const auto found = std::ranges::find(items, name, &Description::key);
    if (found == items.end())
        return {};
    Description taken = std::move(*found);
    items.erase(found);
    return taken;
}

void Description::layOver(Description other) {
    if (kind != other.kind || kind == Kind::SCALAR) {
        *this = std::move(other);
        return;
    }
    for (Description& item : other.items)
        if (Description* own = isMap() ? find(item.key) : nullptr)
            own->layOver(std::move(item));
        else
            items.push_back(std::move(item));
}

Value Description::value() const {
    if (kind == Kind::SCALAR)
        return scalar;
    Value::List list;
    std::vector<ValueMap::Entry> entries;
    for (const Description& item : items)
        if (isList())
            list.push_back(item.value());
        else
            entries.emplace_back(item.key, item.value());
    return isList() ? Value(std::move(list)) : Value(ValueMap(std::move(entries)));
}

void Description::fail(std::string_view reason) const {
    throw ContentFault(file, line, reason);
}

} // namespace quintfell
