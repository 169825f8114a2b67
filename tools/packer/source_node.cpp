#include "tools/packer/source_node.h"

#include "tools/packer/content_fault.h"

#include <algorithm>
#include <set>

namespace quintfell {

SourceNode::SourceNode(std::string file, int line, const YAML::Node& node)
    : m_file(std::move(file)), m_line(line), m_node(node) {}

SourceNode SourceNode::parse(const std::string& file, const std::string& text) {
    try {
        return {file, 1, YAML::Load(text)};
    } catch (const YAML::Exception& fault) {
        throw ContentFault(file, fault.mark.line + 1, fault.msg);
    }
}

SourceNode SourceNode::get(const std::string& key) const {
    if (exists() && !m_node.IsMap())
        fail("keys and values are expected here");
    const YAML::Node found = exists() ? m_node[key] : YAML::Node(YAML::NodeType::Undefined);
    return {m_file, found.IsDefined() ? found.Mark().line + 1 : m_line, found};
}

std::string SourceNode::text(const std::string& key, std::string otherwise) const {
    const SourceNode found = get(key);
    return found.exists() ? found.text() : std::move(otherwise);
}

double SourceNode::number(const std::string& key, double otherwise) const {
    const SourceNode found = get(key);
    return found.exists() ? found.number() : otherwise;
}

bool SourceNode::flag(const std::string& key, bool otherwise) const {
    const SourceNode found = get(key);
    if (!found.exists())
        return otherwise;
    const std::string word = found.text();
    if (word != "true" && word != "false")
        found.fail(concat("'", key, "' is true or false, not '", word, "'"));
    return word == "true";
}

std::string SourceNode::text() const {
    if (!isScalar())
        fail("a text is expected here");
    return m_node.Scalar();
}

double SourceNode::number() const {
    double number = 0;
    if (!isScalar() || !YAML::convert<double>::decode(m_node, number))
        fail("a number is expected here");
    return number;
}

std::vector<SourceNode> SourceNode::elements() const {
    std::vector<SourceNode> elements;
    if (!exists())
        return elements;
    if (!isList())
        fail("a list is expected here");
    for (const YAML::Node& element : m_node)
        elements.push_back({m_file, element.Mark().line + 1, element});
    return elements;
}

std::vector<std::pair<std::string, SourceNode>> SourceNode::entries() const {
    std::vector<std::pair<std::string, SourceNode>> entries;
    if (!exists())
        return entries;
    if (!m_node.IsMap())
        fail("keys and values are expected here");
    std::set<std::string_view> keys;
    for (const auto& entry : m_node) {
        entries.emplace_back(entry.first.Scalar(), SourceNode(m_file, entry.first.Mark().line + 1, entry.second));
        if (!keys.insert(entry.first.Scalar()).second)
            entries.back().second.fail(concat("the key '", entry.first.Scalar(), "' stands here twice"));
    }
    return entries;
}

void SourceNode::allowOnly(std::initializer_list<std::string_view> keys) const {
    for (const auto& [key, value] : entries())
        if (std::find(keys.begin(), keys.end(), key) == keys.end())
            value.fail(concat("unknown key '", key, "'"));
}

void SourceNode::fail(std::string_view reason) const {
    throw ContentFault(m_file, m_line, reason);
}

} // namespace quintfell
