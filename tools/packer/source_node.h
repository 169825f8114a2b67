#pragma once

#include <yaml-cpp/yaml.h>

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace quintfell {

// A node of a YAML source that knows its line, so that a fault can name it. Maps keep the order of the source.
class SourceNode {
public:
    static SourceNode parse(const std::string& file, const std::string& text);

    bool exists() const { return m_node.IsDefined() && !m_node.IsNull(); }
    bool isScalar() const { return m_node.IsScalar(); }
    bool isList() const { return m_node.IsSequence(); }
    bool isQuoted() const { return isScalar() && m_node.Tag() != "?"; }
    int line() const { return m_line; }

    // The getters return the given default if the node is missing. A value of the wrong kind is a fault.
    SourceNode get(const std::string& key) const;
    std::string text(const std::string& key, std::string otherwise) const;
    double number(const std::string& key, double otherwise) const;
    bool flag(const std::string& key, bool otherwise) const;

    std::string text() const;
    double number() const;
    std::vector<SourceNode> elements() const;
    std::vector<std::pair<std::string, SourceNode>> entries() const;

    // Throws a ContentFault for any other key, because that is nearly always a spelling mistake.
    void allowOnly(std::initializer_list<std::string_view> keys) const;

    [[noreturn]] void fail(std::string_view reason) const;

private:
    SourceNode(std::string file, int line, const YAML::Node& node);

    std::string m_file;
    int m_line;
    YAML::Node m_node;
};

} // namespace quintfell
